#include "lobby/HomePage.h"

namespace {

using Tile = HomePage::Tile;
using Tiles = HomePage::Tiles;

// "3 l" is a locked machine of level 3; n: new, f: featured, u: updated, s: coming soon.
Tiles machines(std::initializer_list<const char*> list)
{
    Tiles tiles;
    for (const std::string_view text : list) {
        auto tile = make<Tile>();
        const int id = int(tiles.size()) + 1;
        tile->setTheme("Theme " + std::to_string(id), id, id);
        tile->minLevel = std::atoi(text.data());
        auto is = [&](char kind) { return text.find(kind) != text.npos; };
        tile->comingSoon = is('s');
        tile->locked = is('l') || is('s');
        tile->newRelease = is('n');
        tile->featuredGame = is('f');
        tile->updatedRelease = is('u');
        tiles.push_back(tile);
    }
    return tiles;
}

std::string shown(const Tiles& tiles)
{
    std::string text;
    for (const auto& tile : tiles)
        text += (text.empty() ? "" : " ") + std::to_string(tile->specId());
    return text;
}

}

TEST(HomePage, ShowsWhatThePlayerMayWantNow)
{
    const struct {
        const char* what;
        Tiles machines;
        int32_t lastMachine;
        const char* page;
    } cases[] = {
        {"the highest open one, the next locked one, neighbours, and what is still to come",
            machines({"0", "1", "2", "3", "4", "5", "9 l", "12 l", "65000 s", "65000 s"}), 0, "6 7 2 3 4 5 10 9"},
        {"the last one played leads", machines({"0", "1", "2", "3", "9 l", "65000 s"}), 2, "2 5 1 3 4 6"},
        {"two new ones stand for all neighbours", machines({"0", "1", "2 n", "3 n", "9 l"}), 1, "1 5 3 4 2"},
        {"featured before new, whatever their levels", machines({"0", "1 n", "2 n", "5 f", "9 l"}), 1, "1 5 4 2 3"},
        {"nothing to show", {}, 0, ""},
    };
    for (const auto& [what, machines, lastMachine, page] : cases) {
        const HomePage home(machines, nullptr, {.level = 6, .lastMachine = lastMachine}, 8);
        EXPECT_EQ(shown(home.tiles()), page) << what;
    }
}

TEST(HomePage, ComesFirstOrBehindWhatThePlayerHasReached)
{
    Tiles all = machines({"0", "1", "2", "3", "4", "5", "9 l", "12 l", "15 l"});
    auto tournament = make<Tile>();
    const HomePage home(all, tournament, {.level = 6}, 4);
    EXPECT_EQ(shown(home.tiles()), "0 6 7 2") << "no more than fit";
    Tiles first = all, within = all;
    EXPECT_EQ(home.placeInto(first, false), 0);
    EXPECT_EQ(shown(first).substr(0, 11), "0 6 7 2 1 2");
    EXPECT_EQ(home.placeInto(within, true), 2);
    EXPECT_EQ(shown(within), "1 2 3 4 5 6 7 8 0 6 7 2 9");
}
