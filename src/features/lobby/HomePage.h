#pragma once
#include "games/LobbyButtonData2.h"
#include <vector>

// The page on which the slots lobby opens: what this player may want to play now.
class HomePage {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;
    struct Player {
        int32_t level = 1;
        int32_t lastMachine = 0; // that he has played; 0: none
    };

    // From all machines by their levels. The tournament's tile is none where there are no tournaments.
    HomePage(const Tiles& machines, Ref<Tile> tournament, const Player&, size_t places);
    const Tiles& tiles() const { return _tiles; }

    // Puts it among the machines: in front, or behind the page of those that the player has reached. Gives its page.
    int placeInto(Tiles& machines, bool isInline) const;

private:
    size_t highestUnlocked() const; // of the machines that are not here yet
    void addAnchor();
    void addBought();
    void addLocked();
    void addNeighbours();
    void addNews();
    void fill();
    bool has(const Tile&) const;
    bool hasTheme(const Tile&) const;
    Tiles newAndFeatured() const;

    const Tiles _machines;
    const Player _player;
    const size_t _places;
    int32_t _anchor = 0; // the machine that the player knows best
    Tiles _tiles, _news;
};
