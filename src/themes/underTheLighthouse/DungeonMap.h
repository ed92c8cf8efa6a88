#pragma once
#include "machines/HandBuiltMachines.h"

class Random;

namespace dataModel::spec {

struct DungeonItem { // an item on the floor, or a lock in a wall
    int x, y; // square in its room, after the rotation
    std::string symbolName;
};

// A room of the map: one of the machine's tiles, rotated.
class DungeonMapTile {
public:
    enum Square { FLOOR, WALL };
    DungeonMapTile(const DungeonTile& tile, const DungeonSlotMachineSpec& machine)
        : _tile(&tile)
        , dungeonSpec(&machine)
    {
    }
    int size() const { return _tile->size(); } // in squares
    int getSquare(int x, int y) const; // one step outside wraps around to the opposite edge
    void rotate() { rotation = (rotation + 90) % 360; }
    void randomRotate(Random&);
    void addRandomItems(const std::vector<Ref<const Symbol>>&, Random&);
    void addRandomLocks(Random&); // in walls of one square between two floors

    int rotation = 0; // in degrees
    std::vector<DungeonItem> items;

private:
    Ref<const DungeonTile> _tile;
    Ref<const DungeonSlotMachineSpec> dungeonSpec;
};

// A random map with one room for each cell of the machine's window.
class DungeonMap {
public:
    void buildMap(const DungeonSlotMachineSpec&, Random&);
    int getSquare(int x, int y) const; // WALL outside of the map
    int tileWidth() const { return int(_map.size()); } // rooms across
    int tileHeight() const { return _map.empty() ? 0 : int(_map[0].size()); } // and down
    int width() const { return tileWidth() * _tileSize; } // in squares
    int height() const { return tileHeight() * _tileSize; }
    const DungeonMapTile& tile(int column, int row) const { return _map[size_t(column)][size_t(row)]; }

private:
    static DungeonMapTile getRandomDungeonMapTile(const DungeonSlotMachineSpec&, Random&);

    std::vector<std::vector<DungeonMapTile>> _map; // by column
    int _tileSize = 0;
};

}
