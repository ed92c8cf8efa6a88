#include "People.h"
#include "data/Json.h"
#include "slots/Contest.h"
#include "support/game/TestGame.h"

namespace {

class Lobby : public testing::Test {
protected:
    Lobby() { game.ask("user/login", {{"kesId", "1001"}}); }
    Value player() { return game.ask("common/playerData")["player"]; }
    TestGame game;
};

}

TEST_F(Lobby, FreeChipsComeWithTime)
{
    EXPECT_EQ(game.ask("common/claimFreeChips", {{"asPending", "true"}})["status"], "FAIL");
    game.step(240 * 60);
    const Value kept = game.ask("common/claimFreeChips", {{"asPending", "true"}})["player"];
    EXPECT_EQ(kept["lastFreeChipsClaimAmount"], 0);
    EXPECT_EQ(kept["chips"], 20'000) << "they wait in the inbox";
    EXPECT_EQ(kept["pendingRewards"][0]["rewards"][0]["amount"], 2500);

    game.step(240 * 60);
    EXPECT_EQ(game.ask("common/claimFreeChips", {{"asPending", "true"}})["status"], "UNCHANGED")
        << "the last ones still wait there";
    const Value claimed = game.ask("common/claimFreeChips", {{"asPending", "false"}})["player"];
    EXPECT_EQ(claimed["lastFreeChipsClaimAmount"], 2500) << "at level 6";
    EXPECT_EQ(claimed["chips"], 22'500);
    EXPECT_EQ(game.ask("common/claimFreeChips")["status"], "FAIL");
}

// What the game says of prices and prizes, whatever the numbers in the specs are.
TEST_F(Lobby, SignsTellTheTruth)
{
    const house::Shelf& shelf = packedShelf();
    const Value& settings = shelf.spec("GameSettings", 1);
    for (int tier = 2; !shelf.spec("VIPSpec", tier).isNone(); ++tier) {
        const Value &lower = shelf.spec("VIPSpec", tier - 1), &own = shelf.spec("VIPSpec", tier);
        EXPECT_GT(own["rewards"]["purchase"].toNumber(), lower["rewards"]["purchase"].toNumber()) << "more with each purchase";
        EXPECT_GT(own["prizeWheelVipMultiplier"].toNumber(), lower["prizeWheelVipMultiplier"].toNumber()) << "a better wheel";
    }
    for (const char* game : {"blackjack", "slots"}) {
        const Value& tournament = settings["tournaments"][game];
        for (const Value& entry : tournament["premium"]["entries"].items()) {
            for (size_t place = 0; place < 5; ++place)
                EXPECT_GT(entry["payouts"]["chipReward"][place].toNumber(),
                    1000 * tournament["standard"]["payouts"]["chipMultiplier"][place].toNumber())
                    << "higher prizes";
        }
    }
    house::Guest& guest = *game.casino().guest("1001");
    guest.spending.add(1.99, game.casino().now());
    const auto value = [&](int package) { // chips for a dollar
        const Value& price = shelf.spec("PackageSpec", package)["priceTier"];
        return settings["packageBaseAmounts"][std::to_string(package)]["exp.package_base_amounts.v1"].toNumber()
            * guest.sales.multiplier(package, game.casino().now())
            / shelf.spec("ProductStoreSpec", 6)["priceTiers"][price.toText()]["USD"].toNumber();
    };
    double mostOff = 1;
    for (int day = 0; day < 8; ++day) {
        for (int package = 11; package < 16; ++package) {
            EXPECT_GT(value(16), value(package)) << "the best value on day " << day;
            mostOff = std::max(mostOff, guest.sales.multiplier(package, game.casino().now()));
        }
        game.step(86400);
        game.ask("user/login", {{"kesId", "1001"}});
    }
    EXPECT_EQ(mostOff, 1.5) << "the sale of the week";

    guest.xp = 500'000;
    const Value wheel = house::turnWheel(guest, packedShelf(), game.casino().now(), false);
    for (const Value& wedge : wheel["wedgeValues"].items())
        EXPECT_EQ(std::fmod(wedge.toNumber(), wedge.toNumber() > 9999 ? 1000 : 1), 0) << "\"11K\" are 11,000 chips";

    const Value perDay = shelf.spec("PrizeWheelSpec", 1)["prizeWheelDayMultipliers"];
    for (size_t day = 0; day < perDay.size() + 2; ++day) { // in a row on which the guest comes
        guest.wheel.days = int(day);
        const Value won = house::turnWheel(guest, packedShelf(), game.casino().now(), false);
        EXPECT_EQ(won["activeDays"], double(std::min(day, perDay.size() - 1))) << "the sign that is lit";
        const double prize = won["wedgeValues"][won["wedgeIndex"].toUint32()].toNumber();
        EXPECT_NEAR(house::prizeOf(won, packedShelf()), prize * perDay[std::min(day, perDay.size() - 1)].toNumber(), 0.5) << day;
    }
}

TEST_F(Lobby, TorchesAreRedeemedOnlyAboveTheNeed)
{
    auto redeem = [&](const char* count, const char* least) {
        return game.ask("common/redeemInventory",
            {{"inventory", "MapTicketSpec"}, {"specId", "1"}, {"count", count}, {"minInvent", least}})["status"];
    };
    EXPECT_EQ(redeem("1", "3"), "FAIL");
    EXPECT_EQ(redeem("-5", "0"), "FAIL");
    EXPECT_EQ(redeem("2", "1"), "OK");
    EXPECT_EQ(player()["inventory"]["MapTicketSpec"]["1"], 1);
    EXPECT_EQ(player()["chips"], 22'000);
}

TEST_F(Lobby, AFullCollectionEarnsItsPlaceOnTheMapOnce)
{
    house::Guest& guest = *game.casino().guest("1001");
    auto award = [&] { return game.ask("common/awardcollectible", {{"collectionId", "4101"}})["playerEvents"]; };
    for (int piece = 410101; piece < 410112; ++piece)
        guest.add("CollectibleSpec", piece);
    EXPECT_TRUE(award().isNone()) << "one is missing";
    guest.add("CollectibleSpec", 410112);
    const Value events = award();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0]["_type"], "ObtainedCollectible");
    EXPECT_EQ(events[0]["specId"]["specId"], 4201);
    EXPECT_TRUE(award().isNone());
}

TEST_F(Lobby, AMachineThatOpensEarlyClosesNothingElse)
{
    game.casino().guest("1001")->zolts = 1000;
    const Value open = game.ask("common/buyThemeUnlock", {{"themeId", "2101"}})["unlockedSpecs"];
    EXPECT_EQ(open, player()["unlockedSpecs"]);
    EXPECT_GT(open.size(), 1u) << "the bingo halls stay open";

    game.casino().plan().read(json::read(R"({"tags": ["exp.unlock_theme_price.medium"]})"));
    EXPECT_EQ(game.ask("common/buyThemeUnlock", {{"themeId", "2102"}})["zolts"], 1000 - 50 - 250) << "as the dialog says";
}

TEST_F(Lobby, TheMapIsFullOfPeople)
{
    const Value players = game.ask("common/social/getMapPopulation", {{"mapSpecId", "4001"}})["players"];
    EXPECT_EQ(players["4101"]["0"].size(), 2u);
    EXPECT_EQ(players["4101"]["0"][0]["firstName"], "Ines");
}

TEST_F(Lobby, WhoeverSitsAtAMachineHasAProfile)
{
    for (const Value& person : house::playersOf(packedShelf(), {"people", "others", "bots"})) {
        const Value& id = person["player"]["userId"];
        EXPECT_EQ(game.ask("common/playerProfile", {{"playerId", id.toText()}})["playerSummary"]["userId"], id);
    }
}

TEST_F(Lobby, NeighboursKeepWhatTheyHaveAchieved)
{
    const auto achieved = [&] { return game.ask("common/playerProfile", {{"playerId", "908"}})["stats"]["quests"]; };
    const Value first = achieved();
    for (int quarter = 1; quarter <= 4; ++quarter) { // of a day, so also past midnight
        game.step(6 * 3600);
        game.ask("user/login", {{"kesId", "1001"}});
        EXPECT_EQ(achieved(), first) << quarter;
    }
}

TEST_F(Lobby, NeighboursAreToldAsTheySitThere)
{
    const auto folks = [&](int machine) {
        std::set<std::string> players;
        const Value all = game.ask("common/social/getFolks");
        for (const char* circle : {"onlineFriends", "concurrents"}) {
            for (const Value& each : all[circle].items()) {
                if (each["gameSpecId"] == Value(machine))
                    players.insert(each["userId"].toText());
            }
        }
        return players;
    };
    const std::set<std::string> promised = folks(4101);
    size_t found = 0;
    const Value seated = game.ask("slots/sit?specId=4101")["game"]["players"];
    const std::set<std::string> told = folks(4101);
    for (const auto& [id, player] : seated.entries()) {
        if (player["seatNumber"] == Value(0))
            continue;
        const Value profile = game.ask("common/playerProfile", {{"playerId", player["userId"].toText()}})["playerSummary"];
        EXPECT_EQ(profile["chips"], player["chips"]);
        EXPECT_TRUE(told.contains(player["userId"].toText()));
        found += promised.contains(player["userId"].toText());
    }
    EXPECT_GE(found, std::min<size_t>(promised.size(), 3));
}

TEST_F(Lobby, PlayersSeeWhoElseIsHere)
{
    game.ask("user/login", {{"kesId", "1002"}});
    const auto others = [&] {
        const Value all = game.ask("common/social/getFolks")["concurrents"];
        return std::ranges::count_if(all.items(), [](const Value& each) { return each["userId"] == Value("1001"); });
    };
    EXPECT_EQ(others(), 1);
    game.step(600);
    EXPECT_EQ(others(), 0);
}

// Missions, quests and chests only concern games that the client offers.
TEST_F(Lobby, TasksAreAboutTheGamesOnOffer)
{
    house::Guest& guest = *game.casino().guest("1001");
    for (const std::string only : {"", "slots", "poker"}) {
        guest.onlyGame = only;
        guest.quests.areOn = guest.missions.areOn = true;
        guest.quests.begun.clear();
        guest.chests.own.clear();
        guest.missions.day = guest.chests.last = -1;
        player();
        const bool isPoker = only == "poker";
        EXPECT_EQ(guest.quests.begun.contains(1), !isPoker) << only;
        EXPECT_EQ(guest.quests.begun.contains(41), isPoker) << only;
        EXPECT_EQ(guest.chests.own.empty(), isPoker) << only << ": only spins bring the keys";
        EXPECT_EQ(guest.missions.all.size(), 6u) << only;
        for (const auto& [id, mission] : guest.missions.all) {
            const std::string_view game = packedShelf().spec("MissionSpec", mission["spec"].toNumber())["game"].text();
            EXPECT_TRUE(game.empty() || game == (isPoker ? "tables" : "slots")) << only << " " << mission["spec"].toText();
        }
    }
}

TEST_F(Lobby, SettingsAreKept)
{
    game.ask("common/saveSettings", {{"settings", R"({"soundVolume": 0.2, "seenHelp": ["SlotsMap"]})"}});
    EXPECT_EQ(player()["settings"]["soundVolume"], 0.2);
    EXPECT_TRUE(game.ask("common/saveSettings", {{"settings", "{"}}).isNone());
    EXPECT_EQ(game.takeFaults().size(), 1u);
    EXPECT_EQ(player()["settings"]["soundVolume"], 0.2);

    game.ask("common/saveSettings", {{"settings", R"({"soundVolume": 0.3, "seenHelp": 7})"}});
    EXPECT_EQ(player()["settings"]["soundVolume"], 0.3) << "the guest still gets in";

    // The computer's clock was a year ahead when this limit was changed.
    constexpr double day = 86'400'000; // milliseconds
    const Value limits = Value::map({{"initialBetLimit", 100}, {"initialBetLimitChangeAt", game.casino().now() + 365 * day}});
    game.casino().guest("1001")->settings.set("rg", limits);
    game.ask("user/login", {{"kesId", "1001"}});
    EXPECT_LE(player()["settings"]["rg"]["initialBetLimitChangeAt"].toNumber(), game.casino().now() + day);
    for (const auto& [hours, limit] : {std::pair{0, 100}, {25, 500}}) { // it can't be changed before that
        game.step(hours * 3600);
        game.ask("user/login", {{"kesId", "1001"}});
        game.ask("common/saveSettings", {{"settings", R"({"rg": {"initialBetLimit": 500}})"}});
        EXPECT_EQ(player()["settings"]["rg"]["initialBetLimit"], limit) << hours;
    }

    const std::pair<const char*, const char*> languages[] = {{"de", "Hafenlichter"}, {"pt_PT", "Ajustes"}};
    game.ask("common/setlocale", {{"locale", "fr"}}); // a language chosen on another device
    for (const auto& [locale, word] : languages) {
        const auto texts = game.send({.address = std::string(TestGame::server) + "translations.json?locale=" + locale});
        EXPECT_NE(texts->body.text().find(word), std::string_view::npos) << locale;
    }
}

TEST_F(Lobby, ABreakEndsEvenIfThePlayerCannotWait)
{
    game.casino().guest("1001")->settings.set("rg", Value::map({{"sessionTimeLimit", 15}}));
    std::string seats; // one letter for every fourth minute
    for (int visit = 0; visit < 12; ++visit) {
        game.ask("user/login", {{"kesId", "1001"}}); // which is no break
        seats += game.ask("slots/sit?specId=4101")["status"] == Value("OK") ? 'o' : '-';
        game.step(4 * 60);
    }
    EXPECT_EQ(seats, "oooo----oooo");
}

TEST_F(Lobby, NoGameLetsInWhoHasPlayedLongEnough)
{
    house::Guest& guest = *game.casino().guest("1001");
    guest.settings.set("rg", Value::map({{"sessionTimeLimit", 15}}));
    guest.playTime = {.last = game.casino().now(), .session = 15 * 60'000.};
    const std::pair<const char*, net::Form> doors[] = {{"slots/sit?specId=4101", {}}, {"bj/sit", {{"specId", "5101"}}},
        {"bj/sitAtTournament", {{"resit", "false"}}}, {"poker/sit", {{"specId", "301"}}}, {"bingo/match", {{"specId", "2201"}}},
        {"keno/draw", {{"specId", "2100"}, {"picks", "1,2"}, {"wager", "20"}}},
        {"videopoker/deal", {{"specId", "2000"}, {"betPerLine", "10"}, {"linesPlayed", "1"}}}};
    for (const auto& [path, form] : doors)
        EXPECT_EQ(game.ask(path, form)["message"], "responsible_gaming_time_limits_exceeded") << path;
    EXPECT_EQ(guest.chips, 20'000);
}

// The client offers bets that take the player's last chips, so the server has to accept them.
TEST_F(Lobby, WhoeverHasJustEnoughMayPlay)
{
    const std::string lines = json::write(packedShelf().spec("SlotMachineSpec", 4101)["paylines"]);
    const struct {
        const char* path;
        net::Form fields;
        double price;
    } cases[] = {{"slots/dospin", {{"wager", "5"}, {"lines", lines}}, 100},
        {"keno/draw", {{"specId", "2100"}, {"picks", "1,2"}, {"wager", "20"}}, 20},
        {"videopoker/deal", {{"specId", "2000"}, {"betPerLine", "10"}, {"linesPlayed", "5"}}, 50},
        {"slots/sitAtTournament", {{"specId", game.ask("slots/getSlotsTournamentTheme")["specId"].toText()}}, 1000}};
    game.ask("slots/sit?specId=4101");
    house::Guest& guest = *game.casino().guest("1001");
    for (const auto& [limit, status] : {std::pair{99, "FAIL"}, {100, "OK"}}) { // that the guest has set
        guest.settings.set("rg", Value::map({{"initialBetLimit", limit}}));
        EXPECT_EQ(game.ask(cases[0].path, cases[0].fields)["status"], status) << limit;
    }
    for (const auto& [path, fields, price] : cases) {
        guest.chips = price - 1;
        EXPECT_EQ(game.ask(path, fields)["status"], "FAIL") << path;
        guest.chips = price;
        EXPECT_EQ(game.ask(path, fields)["status"], "OK") << path;
    }
}

TEST_F(Lobby, WhoeverIsOutOfChipsIsOfferedSome)
{
    house::Guest& guest = *game.casino().guest("1001");
    const auto isOffered = [&](const char* path, const net::Form& form = {}) {
        const Value answer = game.ask(path, form);
        return std::ranges::any_of(
            answer["playerEvents"].items(), [](const Value& event) { return event["_type"] == Value("BustOutBonus"); });
    };
    const auto own = [&](double chips) {
        guest.chips = chips;
        game.ask("common/checkPlayerEvents");
    };
    guest.chips = 3;
    EXPECT_TRUE(isOffered("common/checkPlayerEvents"));
    game.step(70);
    EXPECT_FALSE(isOffered("common/checkPlayerEvents")) << "once";
    EXPECT_TRUE(isOffered("common/playerData")) << "the guest has come to another lobby, perhaps to that of keno";
    game.step(70);
    game.ask("bj/claimBustOutChips");
    own(3);
    game.step(70);
    EXPECT_FALSE(isOffered("common/playerData")) << "the guest has had the free ones";

    // At hold'em the guest can't play any more, but everywhere else.
    game.step(5 * 3600);
    own(1000);
    game.ask("poker/sit", {{"specId", "301"}});
    guest.chips = 100;
    EXPECT_TRUE(isOffered("poker/leave"));
    game.step(70);
    EXPECT_FALSE(isOffered("common/playerData"));

    // The entry of a tournament in which nothing is won.
    own(1000);
    const Value machine = game.ask("slots/getSlotsTournamentTheme")["specId"];
    for (const bool isAway : {false, true}) { // the line is lost before the end
        own(1000);
        game.ask("slots/sitAtTournament", {{"specId", machine.toText()}});
        EXPECT_EQ(guest.chips, 0);
        for (int seconds = 0; seconds < 300; seconds += 5) {
            if (seconds == 60) {
                game.ask("slots/dospin",
                    {{"wager", "10"},
                        {"lines", json::write(packedShelf().spec("SlotMachineSpec", machine.toNumber())["paylines"])}});
                guest.slots.contest->give(guest, -1e6);
            }
            const bool isSilent = isAway && seconds > 60;
            EXPECT_FALSE(isOffered(isSilent ? "common/checkPlayerEvents" : "slots/get", {{"rev", "0"}}))
                << "the guest plays, or reads the results";
            game.step(5);
        }
        EXPECT_TRUE(isOffered(isAway ? "slots/get" : "slots/leave"));
    }
}
