#include "display/TextureMemory.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "games/IMasterControlProgram.h"
#include "games/Travel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "records/DrinkSpec.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/SlotsSplashView.h"
#include "slots/machine/SlotMachineView.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <filesystem>
#include <fstream>
#include <malloc.h>

namespace {

struct Visits : Application {
    explicit Visits(house::Casino* other = nullptr)
    {
        if (other)
            playAt(*other);
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        casino().guest(get<model::ZAZSlotsPlayerModel>().playerId)->xp = 3000; // so that all machines are open
    }
    view::SlotMachineView* machine()
    {
        return get<model::ZAZSlotsPlayerModel>().tableId() > 0 ? find<view::SlotMachineView>() : nullptr;
    }
    bool visit(int32_t specId)
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(specId);
        if (!waitFor([&] { return machine(); }, 60))
            return false;
        seconds(3);
        std::set<std::string> company;
        for (const auto& player : get<model::SlotsBankModel>().players())
            EXPECT_TRUE(!player || company.insert(player->userId).second) << player->userId << " sits here twice";
        machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
        seconds(2);
        signal("ForceReturnToLobbySignal").dispatch();
        seconds(5);
        return get<model::IMasterControlProgram>().isCurrentStateLobby();
    }
    static double megabytes()
    {
        const struct mallinfo2 heap = mallinfo2();
        return (double(heap.uordblks) + double(heap.hblkhd) + double(display::TextureMemory::used())) / (1 << 20);
    }
};

}

// After many machines the game uses as much memory as after the second one.
TEST(Slots, MachinesTakeTheirMemoryWithThem)
{
    for (const int32_t machine : {4101, 4120}) { // one from the map, and one built by hand
        SCOPED_TRACE(machine);
        Visits game;
        double second = 0;
        for (int i = 1; i <= 20; ++i) {
            ASSERT_TRUE(game.visit(machine)) << i;
            if (i == 2)
                second = game.megabytes();
        }
        EXPECT_LT(game.megabytes(), second + 5);
    }
}

namespace {

// A server whose machines can change while players are connected.
struct Workshop {
    Workshop()
    {
        namespace fs = std::filesystem;
        const fs::path packed = fs::absolute(packedContent()), own = home.path + "/app";
        for (const char* folder : {"app", "parts"})
            fs::create_directory_symlink(packed / folder, own / folder);
        for (const auto& file : fs::recursive_directory_iterator(packed / "served")) {
            const fs::path copy = own / file.path().lexically_relative(packed);
            fs::create_directories(copy.parent_path());
            if (!file.is_directory())
                fs::create_symlink(file.path(), copy);
        }
    }
    // Replaces words in a file, and updates its hash.
    void change(const std::string& file, std::string_view words, std::string_view others)
    {
        const std::string hash = shelf.hashOf(file);
        write(file, shelf.find(file)->text(), words, others);
        std::ifstream list(home.path + "/app/served/hashes.tsv");
        write("hashes.tsv", std::string(std::istreambuf_iterator(list), {}), hash, "0123" + hash.substr(4));
        shelf = house::Shelf(home.path + "/app");
        casino.restock(shelf);
    }
    int count(std::string_view path) const // number of requests
    {
        return int(std::ranges::count_if(
            casino.visits(), [&](const house::Visit& visit) { return visit.path.find(path) != visit.path.npos; }));
    }

    const TestHome home;
    const SteppedTime clock;
    house::Shelf shelf{packedContent()};
    house::Casino casino{shelf, clock};

private:
    void write(const std::string& file, std::string_view text, std::string_view words, std::string_view others)
    {
        const std::string place = home.path + "/app/served/" + file;
        std::string changed(text);
        for (size_t at = 0; !words.empty() && (at = changed.find(words, at)) != changed.npos; at += others.size())
            changed.replace(at, words.size(), others);
        std::filesystem::remove(place); // removes the link to the original file
        std::ofstream(place, std::ios::binary) << changed;
    }
};

}

TEST(Slots, WhatTheHouseChangesIsSeenAtTheNextVisit)
{
    constexpr const char* art = "bundles/HarbourLights_tablet43_no_sound.amf";
    Workshop house;
    Visits game(&house.casino);
    const auto titleWhileOpening = [&game] { // the title on the splash
        std::string title;
        game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
        EXPECT_TRUE(game.waitFor(
            [&] {
                auto* splash = dynamic_cast<view::BaseView*>(
                    game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::OVERLAY, view::SlotsSplashView::NAME));
                if (auto* label = splash && splash->isLoaded() ? splash->getLocLabel("title") : nullptr)
                    title = label->text();
                return game.machine() && !splash;
            },
            60));
        return title;
    };
    const auto hint = [&game] { return game.machine()->getLocLabel("hintWild")->text(); };
    const auto highestPay = [&game] { return game.machine()->spec().paytable[0]->pay[0]; };
    const auto leave = [&game] {
        game.signal("ForceReturnToLobbySignal").dispatch();
        game.seconds(5);
        EXPECT_FALSE(game.get<model::PlayerModel>().inGame) << "the profile leads to the last game only from outside of it";
    };
    EXPECT_EQ(titleWhileOpening(), "Harbour Lights");
    EXPECT_EQ(highestPay(), 2000);
    leave();

    const std::vector<const char*> kinds{"asset_hash", "staticdataslice", "layoutDataFiltered"};
    const auto requests = [&] {
        std::vector<int> counts;
        for (const char* kind : kinds)
            counts.push_back(house.count(kind));
        return counts;
    };
    std::vector<int> before = requests();
    EXPECT_EQ(titleWhileOpening(), "Harbour Lights");
    ++before[0];
    EXPECT_EQ(requests(), before) << "one question, and all is as it was";
    const auto* seated = &game.machine()->spec();
    const std::string oldHint = hint();

    house.change("machines.json", "2000,400,75", "2100,400,75");
    house.change("HarbourLights.pack", "Slots.4101_wild", "Slots.4102_wild");
    house.change(art, "", "");
    game.seconds(5);
    EXPECT_EQ(&game.machine()->spec(), seated);
    EXPECT_EQ(highestPay(), 2000) << "nothing changes under a player's hands";
    leave();

    before = requests();
    EXPECT_EQ(titleWhileOpening(), "Harbour Lights");
    EXPECT_NE(hint(), oldHint);
    EXPECT_EQ(highestPay(), 2100);
    for (int& count : before)
        ++count;
    EXPECT_EQ(requests(), before);
    EXPECT_EQ(house.count("content/" + house.shelf.hashOf(art)), 1);
}

// After a restart of the server each client logs in again. Then it has the drinks and prices that the server has.
TEST(Slots, TheBarIsNewAfterALogin)
{
    Workshop house;
    Visits game(&house.casino);
    const auto drink = [&game] { return game.get<model::IGameSpecs>().getSpec<dataModel::spec::DrinkSpec>(507)->iconName; };
    EXPECT_EQ(drink(), "images2/Drinks/LanternCocoa.webp");
    house.change("static_data.amf", "LanternCocoa", "HarbourPunch");
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(5);
    EXPECT_EQ(drink(), "images2/Drinks/HarbourPunch.webp");
}

TEST(Slots, AreLeftByWhoOpensTheGameElsewhere)
{
    Visits game;
    const auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto& freeSpins = game.casino().guest(player.playerId)->slots.freeSpins[4301];
    freeSpins = {.spins = 4, .stake = {.lines = 1, .lineBet = 20}, .lines = Value::list({Value::list({1, 1, 1, 1, 1})})};
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4301);
    ASSERT_TRUE(game.waitFor([&] { return game.machine(); }, 60));
    ASSERT_TRUE(player.inGame);
    freeSpins.spins = 1; // the others were played there
    game.casino().admit(*game.casino().guest(player.playerId), "another phone");
    const auto message = [&] { return game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>(); };
    ASSERT_TRUE(game.waitFor([&] { return message() && message()->isLoaded(); }, 60));
    message()->getButton("okButton")->dispatch(display::EventType::Triggered);
    auto& bank = game.get<model::SlotsBankModel>();
    bank.getFreeSpins(4301); // as a machine does that is left while it shows a win
    game.seconds(4);
    logIn(game);
    game.seconds(5);
    EXPECT_FALSE(player.playerId.empty());
    EXPECT_EQ(bank.getFreeSpins(4301).spins, 1);
    EXPECT_FALSE(player.inGame) << "the profile leads to the last game only from outside of it";
}

// A key turns back, too, when the splash covers the button.
TEST(Slots, LetGoWhoeverTurnsBackWhileTheyLoad)
{
    Visits game;
    auto& places = game.get<model::IMasterControlProgram>();
    for (const auto& [machine, place] : {std::pair(4101, "map_slots_game"), {4120, "slots_game"}}) {
        game.casino().plan().mishap({.path = "slots/sit", .kind = house::Mishap::Slow, .seconds = 2});
        places.travelTo(place);
        game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        game.seconds(1);
        game.hand.key(device::Key::KeypadMinus);
        EXPECT_TRUE(game.waitFor([&] { return places.isCurrentStateLobby(); }, 20)) << places.currentState();
        game.seconds(5);
    }

    // A friend's profile opens late, and leads elsewhere.
    game.casino().plan().mishap({.path = "slots/sit", .kind = house::Mishap::Slow, .seconds = 2});
    places.travelTo("slots_game");
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4120);
    game.seconds(1);
    game.get<games::Travel>().go("top_lobby", {});
    EXPECT_TRUE(game.waitFor([&] { return places.isCurrentStateLobby(); }, 20)) << places.currentState();
    game.seconds(5);
    EXPECT_FALSE(game.find<view::SlotMachineView>()) << "it lies over the lobby";

    // A tournament is announced, and a tap on that leads to the lobby before the seat is taken.
    game.casino().plan().mishap({.path = "slots/sit", .kind = house::Mishap::Slow, .seconds = 4});
    places.travelTo("map_slots_game");
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    game.seconds(1);
    game.get<games::Travel>().leave({});
    game.seconds(10);
    EXPECT_FALSE(game.find<view::SlotMachineView>()) << "it lies over the map";
    EXPECT_TRUE(places.isCurrentStateLobby()) << places.currentState();
}

// They wanted to join a friend at another machine, and then log out instead.
TEST(Slots, LetGoWhoeverLogsOutOnTheWayToAnother)
{
    for (const double seconds : {1., 4.}) { // the server still lets them go; the loading view covers the way
        Visits game;
        Scope dialog;
        const auto play = [&](int32_t machine) {
            game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        };
        game.get<model::IMasterControlProgram>().travelTo("slots_game");
        play(4120);
        ASSERT_TRUE(game.waitFor([&] { return game.machine(); }, 20));
        game.casino().plan().mishap({.path = "slots/leave", .kind = house::Mishap::Slow, .seconds = 2});
        game.get<games::Travel>().go("slots_game", dialog.bind([&] { play(4301); }));
        game.seconds(seconds);
        game.signal("LogoutSignal").dispatch();
        game.seconds(20);
        EXPECT_TRUE(game.get<model::LoginModel>().userId.empty()) << seconds;
    }
}

// A new machine is announced, or a friend's profile opens late, while the line to the first one is slow.
TEST(Slots, GiveWayToTheMachineThatIsChosenWhileTheyLoad)
{
    Visits game;
    const auto play = [&](int32_t machine) {
        game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
    };
    const auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
    Scope dialog;
    int32_t first = 4301;
    for (const auto& [late, seconds] : {std::pair("slots/sit", 9.), {"slots/sit", 14.}, {"staticdataslice", 14.}}) {
        SCOPED_TRACE(std::string(late) + " " + std::to_string(int(seconds)));
        game.casino().plan().mishap({.path = late, .kind = house::Mishap::Slow, .seconds = seconds});
        game.get<model::IMasterControlProgram>().travelTo("slots_game");
        play(first++);
        game.seconds(2);
        game.get<games::Travel>().go("slots_game", dialog.bind([&] { play(4120); }), games::Travel::Covered);
        game.seconds(40);
        ASSERT_TRUE(game.machine());
        EXPECT_EQ(game.machine()->spec().id, 4120);
        EXPECT_EQ(game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId)->slots.machine, 4120);
        int machines = 0;
        for (int i = 0; i < layer.numChildren(); ++i)
            machines += dynamic_cast<view::SlotMachineView*>(layer.childAt(i)) != nullptr;
        EXPECT_EQ(machines, 1) << "they lie on top of each other";
        game.signal("ForceReturnToLobbySignal").dispatch();
        game.seconds(5);
    }
}

// The last chips may also have gone for gifts, drinks or a tournament.
TEST(Slots, HelpWhoeverComesWithoutChips)
{
    for (const auto& [machine, place] : {std::pair(4101, "map_slots_game"), {4120, "slots_game"}}) {
        SCOPED_TRACE(machine);
        Visits game;
        auto& player = game.get<model::ZAZSlotsPlayerModel>();
        auto& popups = game.get<view::PopupManager>();
        const auto own = [&](double chips) {
            game.casino().guest(player.playerId)->chips = chips;
            player.chips.set(chips);
        };
        const auto spin = [&] {
            game.casino().plan().spin(house::Wish::lose());
            game.machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
            game.seconds(5);
        };
        const auto sitDown = [&](int at, const char* state) {
            game.get<model::IMasterControlProgram>().travelTo(state);
            game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(at);
            ASSERT_TRUE(game.waitFor([&] { return game.machine(); }, 60));
            game.seconds(5);
        };
        own(10);
        sitDown(machine, place);
        game.signal("ForceReturnToLobbySignal").dispatch();
        EXPECT_TRUE(game.waitFor([&] { return popups.isOpen("NewBustOutDialogView"); }, 10)) << "the player can play nowhere";
        popups.clearAllPopups(true);
        for (const bool hasShopped : {false, true}) {
            sitDown(machine, place);
            EXPECT_FALSE(popups.isOpen("NewBustOutDialogView")) << "the player may look around";
            if (hasShopped)
                own(50'000);
            spin();
            EXPECT_NE(popups.isOpen("NewBustOutDialogView"), hasShopped);
            popups.clearAllPopups(true);
            game.signal("ForceReturnToLobbySignal").dispatch();
            game.seconds(5);
        }
        own(300);
        constexpr int highLimitMachine = 4311;
        sitDown(highLimitMachine, "slots_game");
        game.signal("ForceReturnToLobbySignal").dispatch();
        game.seconds(5);
        EXPECT_FALSE(popups.isOpen("NewBustOutDialogView")) << "the player can play at others";
    }
}
