#include "lobby/HomePage.h"
#include <algorithm>

HomePage::HomePage(const Tiles& machines, Ref<Tile> tournament, const Player& player, size_t places)
    : _machines(machines)
    , _player(player)
    , _places(places)
    , _news(newAndFeatured())
{
    if (tournament)
        _tiles.push_back(std::move(tournament));
    addAnchor();
    addBought();
    addLocked();
    addNeighbours();
    addNews();
    if (_tiles.size() > _places)
        _tiles.resize(_places);
    fill();
}

bool HomePage::has(const Tile& tile) const
{
    return std::ranges::any_of(_tiles, [&](const auto& each) { return each.get() == &tile; });
}

bool HomePage::hasTheme(const Tile& tile) const
{
    return std::ranges::any_of(_tiles, [&](const auto& each) { return each->theme() == tile.theme(); });
}

size_t HomePage::highestUnlocked() const
{
    for (size_t i = _machines.size(); i-- > 0;) {
        const Tile& tile = *_machines[i];
        if (!tile.locked && !tile.comingSoon && !tile.isBJSlot && !tile.featuredGame && !tile.newRelease
            && tile.minLevel <= _player.level && !hasTheme(tile))
            return i;
    }
    return 0;
}

// Featured machines come before new ones, all others are sorted by level. This comparison isn't transitive, so std::sort can't be
// used.
HomePage::Tiles HomePage::newAndFeatured() const
{
    auto isBehind = [](const Tile& a, const Tile& b) {
        if (a.featuredGame != b.featuredGame && (a.newRelease || b.newRelease))
            return (b.featuredGame && a.newRelease) || (!(a.featuredGame && b.newRelease) && a.minLevel > b.minLevel);
        return a.minLevel > b.minLevel;
    };
    Tiles news;
    for (const Ref<Tile>& tile : _machines) {
        if (!tile->newRelease && !tile->featuredGame && !tile->updatedRelease)
            continue;
        auto place = news.end();
        while (place != news.begin() && isBehind(**(place - 1), *tile))
            --place;
        news.insert(place, tile);
    }
    return news;
}

void HomePage::addAnchor()
{
    if (_player.lastMachine) {
        _anchor = _player.lastMachine;
        const auto last = std::ranges::find(_machines, _anchor, [](const auto& each) { return each->specId(); });
        if (last != _machines.end())
            _tiles.push_back(*last);
    } else if (!_machines.empty()) {
        const Ref<Tile> highest = _machines[highestUnlocked()];
        _anchor = highest->specId();
        _tiles.push_back(highest);
    }
}

// Adds a high-limit machine that was bought before its level, even if the machine of the same theme for lower bets is on the
// page.
void HomePage::addBought()
{
    const auto bought = std::ranges::find_if(_machines, [this](const auto& tile) {
        return !tile->locked && !tile->comingSoon && tile->highLimit && tile->minLevel > _player.level;
    });
    if (bought != _machines.end() && !has(**bought))
        _tiles.push_back(*bought);
}

void HomePage::addLocked()
{
    for (size_t i = highestUnlocked(); i < _machines.size(); ++i) {
        if (_machines[i]->locked && !_machines[i]->comingSoon) {
            if (!has(*_machines[i]))
                _tiles.push_back(_machines[i]);
            return;
        }
    }
}

void HomePage::addNeighbours()
{
    constexpr size_t before = 3, most = 4;
    if (std::ranges::count_if(_news, [](const auto& tile) { return !tile->locked && tile->newRelease; }) > 1)
        return;
    Tiles found;
    const size_t highest = highestUnlocked();
    for (size_t i = highest - std::min(before, highest); i < _machines.size() && found.size() < most; ++i) {
        const Ref<Tile>& tile = _machines[i];
        if (!tile->locked && tile->specId() != _anchor && !has(*tile))
            found.push_back(tile);
    }
    _tiles.insert(_tiles.end(), found.begin(), found.end());
}

void HomePage::addNews()
{
    auto isFeatured = [](const Tile& tile) { return tile.featuredGame || tile.updatedRelease; };
    auto isNew = [](const Tile& tile) { return tile.newRelease; };
    auto countOpen = [&](auto isMeant) {
        return std::ranges::count_if(_news, [&](const auto& tile) { return !tile->locked && isMeant(*tile); });
    };
    auto add = [&](auto isMeant) {
        for (const Ref<Tile>& tile : _news) {
            if (isMeant(*tile) && tile->specId() != _anchor && !has(*tile) && !hasTheme(*tile))
                _tiles.push_back(tile);
        }
    };
    if (countOpen(isFeatured) > 0 || countOpen(isNew) == 0)
        add(isFeatured);
    if (_tiles.size() < _places)
        add(isNew);
}

// Fills the page with the last machines of the list, which are still to come. Machines that are on the page already leave a gap.
void HomePage::fill()
{
    const size_t missing = _places - std::min(_places, _tiles.size());
    for (size_t i = 1; i <= missing && i < _machines.size(); ++i) {
        const Ref<Tile>& tile = _machines[_machines.size() - i];
        if (!has(*tile))
            _tiles.push_back(tile);
    }
}

int HomePage::placeInto(Tiles& machines, bool isInline) const
{
    const size_t page = isInline && _places ? std::min((_places + highestUnlocked()) / _places, machines.size() / _places) : 0;
    machines.insert(machines.begin() + std::ptrdiff_t(page * _places), _tiles.begin(), _tiles.end());
    return int(page);
}
