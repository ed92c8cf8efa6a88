#pragma once
#include "games/LobbyButtonData2.h"
#include <vector>

// The home page of the slots lobby, with machines that this player may want to play now.
class HomePage {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;
    struct Player {
        int32_t level = 1;
        int32_t lastMachine = 0; // the last one played; 0: none
    };

    // The machines are sorted by level. The tournament's tile is none if there are no tournaments.
    HomePage(const Tiles& machines, Ref<Tile> tournament, const Player&, size_t places);
    const Tiles& tiles() const { return _tiles; }

    // Inserts the home page into the list of machines: at the front, or after the page with the highest unlocked machine. Returns
    // its page number.
    int placeInto(Tiles& machines, bool isInline) const;

private:
    size_t highestUnlocked() const; // index of a machine that isn't on the home page yet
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
    int32_t _anchor = 0; // the machine played last, otherwise the highest unlocked one
    Tiles _tiles, _news;
};
