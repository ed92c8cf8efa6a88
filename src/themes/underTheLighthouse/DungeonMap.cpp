#include "underTheLighthouse/DungeonMap.h"
#include "base/Random.h"

namespace dataModel::spec {

namespace {

constexpr const char* lock = "Lock";

template <class T> const T& oneOf(const std::vector<T>& all, Random& random)
{
    return all[size_t(random.uniform() * double(all.size()))];
}

}

int DungeonMapTile::getSquare(int x, int y) const
{
    const int size = this->size(), last = size - 1;
    if (size == 0)
        return FLOOR;
    auto wrapped = [size](int at) { return at < 0 ? at + size : at >= size ? at - size : at; };
    x = wrapped(x);
    y = wrapped(y);
    const auto [column, row] = rotation == 90 ? std::pair(last - y, x)
        : rotation == 180                     ? std::pair(last - x, last - y)
        : rotation == 270                     ? std::pair(y, last - x)
                                              : std::pair(x, y);
    return _tile->squares()[size_t(column)][size_t(row)];
}

void DungeonMapTile::randomRotate(Random& random)
{
    constexpr int directions = 4;
    for (int turns = int(random.uniform() * directions); turns > 0; --turns)
        rotate();
}

void DungeonMapTile::addRandomItems(const std::vector<Ref<const Symbol>>& symbols, Random& random)
{
    if (std::ranges::all_of(symbols, [](const auto& symbol) { return symbol->name == lock; }))
        return;
    for (int y = 0; y < size(); ++y) {
        for (int x = 0; x < size(); ++x) {
            if (getSquare(x, y) != FLOOR || random.uniform() >= dungeonSpec->itemFrequency)
                continue;
            const Symbol* item = nullptr;
            while (!item || item->name == lock)
                item = oneOf(symbols, random).get();
            items.push_back({x, y, item->name});
        }
    }
}

void DungeonMapTile::addRandomLocks(Random& random)
{
    for (int y = 1; y < size() - 1; ++y) {
        for (int x = 1; x < size() - 1; ++x) {
            const int left = getSquare(x - 1, y), right = getSquare(x + 1, y), above = getSquare(x, y - 1),
                      below = getSquare(x, y + 1);
            const bool isGap = getSquare(x, y) == WALL && left == right && above == below && left != above;
            if (isGap && random.uniform() < dungeonSpec->lockFrequency)
                items.push_back({x, y, lock});
        }
    }
}

DungeonMapTile DungeonMap::getRandomDungeonMapTile(const DungeonSlotMachineSpec& machine, Random& random)
{
    DungeonMapTile room(*oneOf(machine.tiles, random), machine);
    room.randomRotate(random);
    return room;
}

// Rooms are open in the middle of each side, so they fit however they are turned.
void DungeonMap::buildMap(const DungeonSlotMachineSpec& machine, Random& random)
{
    constexpr int mostRows = 20; // limit for the machine's data
    _map.clear();
    _tileSize = machine.tiles.empty() ? 0 : machine.tiles[0]->size();
    if (_tileSize == 0 || std::ranges::any_of(machine.tiles, [this](const auto& tile) { return tile->size() != _tileSize; }))
        return;
    _map.resize(size_t(machine.windowWidth()));
    for (auto& column : _map) {
        for (int row = 0; row < std::min(machine.windowHeight, mostRows); ++row)
            column.push_back(getRandomDungeonMapTile(machine, random));
    }
    for (int row = 0; row < tileHeight(); ++row) {
        for (auto& column : _map) {
            column[size_t(row)].addRandomItems(machine.symbols, random);
            column[size_t(row)].addRandomLocks(random);
        }
    }
}

int DungeonMap::getSquare(int x, int y) const
{
    if (x < 0 || x >= width() || y < 0 || y >= height())
        return DungeonMapTile::WALL;
    return tile(x / _tileSize, y / _tileSize).getSquare(x % _tileSize, y % _tileSize);
}

}
