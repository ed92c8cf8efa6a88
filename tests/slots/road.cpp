#include "base/Log.h"
#include "bonusGames/SlotsTemplateBonusGameView.h"
#include "celebrations/JackpotDialogView.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "display/TextureMemory.h"
#include "doors/BonusGames.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/template/SlotsTemplateView.h"
#include "sounds/SoundManager.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <random>
#include <stdexcept>

namespace {

// A new player on the map.
struct Road : Application {
    Road()
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    view::SlotsTemplateView* sitDown(int specId = 0) // 0: the first one on the map
    {
        auto* map = find<view::LobbyMapSlotsView>();
        if (specId) {
            openHarbours();
            get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
            get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(specId);
        } else
            dynamic_cast<kit::Button&>(*map->getControlFromGroup("mapButton", 0)).dispatch(display::EventType::Triggered);
        EXPECT_TRUE(waitFor([this] { return machine(); }, 60));
        return machine();
    }
    view::SlotsTemplateView* machine() { return find<view::SlotsTemplateView>(); }
    std::string state() { return machine()->getContextValue("CURRENT_STATE").toText(); }
    void press(const char* button) { press(*machine(), button); }
    void press(view::BaseView& view, const char* button) { view.getButton(button)->dispatch(display::EventType::Triggered); }
    // Closes the frame of a win, if one is open.
    void goOn()
    {
        display::Container& popups = get<view::ViewLayerManager>().layer(view::Layer::POPUP);
        for (int i = 0; i < popups.numChildren(); ++i) {
            auto* frame = dynamic_cast<view::SlotsTemplatePayoutFrameView*>(popups.childAt(i));
            if (frame && frame->isLoaded() && frame->getButton("okFeedCloseButton")->visible())
                press(*frame, "okFeedCloseButton");
        }
    }
    void spin(house::Wish wish)
    {
        casino().plan().spin(std::move(wish));
        press("spinButton");
    }
    // Closes or plays everything that follows a spin, until the next spin is possible. Returns the states on the way.
    std::string playOn(double seconds = 90)
    {
        std::string way, last = state();
        int stays = 0; // frames in the same state: paylines may show for a moment before a game begins
        const bool arrives = waitFor(
            [&] {
                ++stays;
                if (const std::string now = state(); now != last) {
                    way += (last = now) + " ";
                    stays = 0;
                }
                if (last == "free_spins_intro" && frames_++ % 200 == 199)
                    press("spinButton");
                if (last == "mystery_bonus" && frames_++ % 60 == 59)
                    press("HitBox2");
                if (last == "bonus_game" && frames_++ % 60 == 59)
                    pick();
                if (last.ends_with("summary") || last == "big_win")
                    goOn();
                return last == "idle" || (last == "show_paylines" && stays > 30);
            },
            seconds);
        EXPECT_TRUE(arrives) << way;
        return way;
    }
    void pick()
    {
        if (get<view::PopupManager>().isModalShown()) // the question for a rating
            return get<view::PopupManager>().clearAllPopups(true);
        auto* bonus = find<view::SlotsTemplateBonusGameView>();
        for (int i = 0; bonus && i < bonus->getControlGroupLength("pickItem"); ++i) {
            auto* thing = bonus->getControlFromGroup("pickItem", i);
            if (!thing->touchable())
                continue;
            hand.tap(thing->toStage({68, 67}) * (1280 / bonus->stage()->size().width));
            return;
        }
    }
    int frames_ = 0;
    bool waitForState(const char* name, double seconds = 20)
    {
        return waitFor([&] { return state() == name; }, seconds);
    }
};

// The same player at a machine that waits for the first spin.
struct Seat : Road {
    explicit Seat(int specId = 0)
    {
        if (!sitDown(specId) || !waitForState("idle", 30))
            throw std::runtime_error("nobody can play here");
    }
};

}

TEST(Slots, AGuestSpinsFromTheMapAndWins)
{
    Road game;
    game.keepPicture("road-1-map");
    ASSERT_TRUE(game.sitDown());
    game.keepPicture("road-2-splash");
    ASSERT_TRUE(game.waitForState("idle", 30));
    game.seconds(2);
    game.keepPicture("road-3-machine");

    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const double before = player.chips;
    game.spin(house::Wish::symbols("5xWhale"));
    game.seconds(0.7);
    game.keepPicture("road-4-spinning");
    ASSERT_TRUE(game.waitForState("big_win"));
    game.seconds(2);
    game.keepPicture("road-5-win");
    EXPECT_EQ(player.chips, before + 24. * 20 * player.defaultLineBet) << "25 times the bet, less the bet";
    const std::string bet = game.machine()->getContextValue("totalBet").toText();
    game.hand.key(device::Key::Comma);
    EXPECT_EQ(game.machine()->getContextValue("totalBet").toText(), bet) << "it may belong to the player's message";
    game.playOn();
    game.seconds(1.5);
    game.keepPicture("road-6-after");
}

// The player must choose a gift before the game goes on.
TEST(Slots, GiftsAreOfferedAfterAQuickStop)
{
    Seat game(4102); // Clockwork Garden
    game.spin(house::Wish::freeSpins());
    game.seconds(0.3);
    game.press("spinButton");
    ASSERT_TRUE(game.waitForState("mystery_bonus"));
    game.seconds(1.5);
    EXPECT_TRUE(game.machine()->getControl("extras")->visible());
}

// The light over a reel that may bring free spins is animated as the layout says.
TEST(Slots, TheLightOverTheDecidingReelBreathes)
{
    Seat game;
    game.spin(house::Wish::freeSpins());
    EXPECT_TRUE(game.waitFor(
        [&] {
            const auto* light = view::BaseView::findChildByNameR("column", game.machine()->window());
            return light && light->alpha() < 0.5;
        },
        10));
}

TEST(Slots, EverySpinLeadsToTheNext)
{
    Seat game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const struct {
        const char* name;
        house::Wish wish;
        const char* way; // a state that the spin must reach
    } spins[] = {
        {"a small win", house::Wish::symbols("3xShip"), "show_paylines"},
        {"nothing", house::Wish::lose(), "idle"},
        {"free spins", house::Wish::freeSpins(), "free_spins_spin"},
        {"a bonus game", house::Wish::bonus(), "bonus_game_summary"},
    };
    for (const auto& spin : spins) {
        game.spin(spin.wish);
        game.seconds(0.5);
        const std::string way = game.playOn();
        EXPECT_NE(way.find(spin.way), std::string::npos) << spin.name << ": " << way;
        game.seconds(1);
        game.keepPicture((std::string("after ") + spin.name).c_str());
        EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips) << spin.name;
    }
}

// The level of the machine's music rises with each win of its best symbol.
TEST(Slots, TheBestSymbolLiftsTheMusic)
{
    Seat game;
    auto heard = [&] {
        std::string levels;
        for (const char* level : {"0", "1", "2", "3"}) {
            const std::string url = std::string("sounds/SlotThemes/HarbourLights/themeMusic") + level + ".mp3";
            const auto* track = game.machine()->localSoundManager()->getTrackBySoundId(url);
            levels += track && track->volume() > 0.1 ? level : "";
        }
        return levels;
    };
    constexpr struct {
        const char *win, *levels; // levels: heard while the reels turn
    } spins[] = {{"3xShip", "0"}, {"3xBeacon", "0"}, {"3xShip", "1"}, {"3xBeacon", "1"}, {"3xShip", "2"}};
    for (const auto& spin : spins) {
        game.spin(house::Wish::symbols(spin.win));
        game.seconds(1.3);
        EXPECT_EQ(heard(), spin.levels) << spin.win;
        game.playOn();
        game.seconds(1);
    }
    game.spin(house::Wish::symbols("3xBeacon"));
    game.playOn();
    game.spin(house::Wish::freeSpins());
    ASSERT_TRUE(game.waitForState("free_spins_intro", 30));
    game.seconds(1);
    EXPECT_EQ(heard(), "3") << "also while the free spins wait";
}

// If the last free spin brings a bonus game, the total of the free spins is still shown afterwards, and the machine returns to
// its normal look.
TEST(Slots, ABonusGameMayEndTheFreeSpins)
{
    Seat game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    game.spin(house::Wish::freeSpins());
    ASSERT_TRUE(game.waitForState("free_spins_intro", 30));
    const auto* paid = game.machine()->getLabel("scatterWinAmount");
    ASSERT_TRUE(paid);
    EXPECT_EQ(paid->text(), "= 200") << "by the symbols that have brought them";
    game.casino().guest(player.playerId)->slots.freeSpins[4101].spins = 2;
    game.casino().plan().spin(house::Wish::symbols("3xShip"));
    game.casino().plan().spin(house::Wish::bonus());
    const std::string way = game.playOn(150);
    const size_t bonus = way.find("bonus_game_outro");
    ASSERT_NE(bonus, std::string::npos) << way;
    EXPECT_NE(way.find("free_spins_summary", bonus), std::string::npos) << way;
    EXPECT_EQ(game.machine()->activeReelSetIndex(), view::SlotsTemplateView::NORMAL_REEL_SET);
    EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips);
    game.seconds(1);
    game.keepPicture("bonus-after-free-spins");
}

// A player who leaves while a free spin turns finds the rest again, with what was won. The next series begins with nothing.
TEST(Slots, FreeSpinsWaitForWhoLeaves)
{
    Seat game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    house::Guest& guest = *game.casino().guest(player.playerId);
    house::SlotPlayer::Series& series = guest.slots.freeSpins[4101];
    const auto shownWin = [&] { return game.machine()->controls().freeSpinWinAmount(); };
    const auto startSeries = [&](int spins) {
        ASSERT_TRUE(game.waitForState("free_spins_intro", 30)) << game.state();
        series.spins = spins;
        game.seconds(4);
        EXPECT_EQ(shownWin(), series.winnings);
        game.press("spinButton");
    };
    game.spin(house::Wish::freeSpins());
    for (int spins : {2, 1}) {
        game.casino().plan().spin(house::Wish::symbols("3xShip"));
        startSeries(spins);
        ASSERT_TRUE(game.waitFor([&] { return series.spins < spins; }, 10));
        game.seconds(0.3);
        game.get<model::IMasterControlProgram>().executeAction("back");
        ASSERT_TRUE(
            game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.find<view::SlotsTemplateView>(); }, 30));
        EXPECT_EQ(player.chips, guest.chips);
        game.seconds(2);
        ASSERT_TRUE(game.sitDown());
    }
    ASSERT_TRUE(game.waitForState("idle", 30));
    game.spin(house::Wish::freeSpins());
    game.casino().plan().spin(house::Wish::lose());
    ASSERT_TRUE(game.waitForState("free_spins_intro", 30));
    game.hand.key(device::Key::Period); // raises the bet for the time after them
    const Value bet = game.machine()->getContextValue("totalBet");
    startSeries(1);
    EXPECT_EQ(game.playOn().find("free_spins_summary"), std::string::npos) << "nothing was won";
    EXPECT_EQ(game.machine()->getContextValue("totalBet"), bet) << "the price of the next spin";

    game.spin(house::Wish::freeSpins());
    ASSERT_TRUE(game.waitForState("free_spins_intro", 30));
    game.signal("LogoutSignal").dispatch();
    game.seconds(5);
    logIn(game, "Mira", "mira@harbour.example", "seven seas");
    game.seconds(5);
    ASSERT_TRUE(game.sitDown());
    ASSERT_TRUE(game.waitForState("idle", 30)) << "they belong to somebody else";
}

// One spin may bring both: curtains and clams at the Pearl Theatre.
TEST(Slots, FreeSpinsFollowTheBonusGameOfTheirSpin)
{
    Seat game(4104);
    game.spin(house::Wish::read(json::read(R"({"window": [["Curtain", "Clam", "Curtain", "Clam", "Curtain", "Clam",
        "Rose", "Fan", "Mask"]]})")));
    const std::string way = game.playOn(300);
    const size_t bonus = way.find("bonus_game_summary");
    ASSERT_NE(bonus, std::string::npos) << way;
    EXPECT_NE(way.find("free_spins_spin", bonus), std::string::npos) << way;
    const auto& player = game.get<model::ZAZSlotsPlayerModel>();
    EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips);
}

// The planting at Clockwork Garden pays only when it has been played, so the free spin that brings it has no payout.
TEST(Slots, AFreeSpinWithoutPayoutMayBringABonusGame)
{
    Seat game(4102);
    game.spin(house::Wish::read(json::read(R"({"gift": "spins"})")));
    ASSERT_TRUE(game.waitForState("mystery_bonus"));
    game.seconds(2);
    game.press("HitBox2");
    ASSERT_TRUE(game.waitForState("free_spins_intro", 30)) << game.state();
    game.casino().plan().spin(house::Wish::bonus());
    EXPECT_TRUE(game.waitFor(
        [&] {
            if (game.state() == "free_spins_intro")
                game.press("spinButton");
            return game.state() == "bonus_game";
        },
        30))
        << game.state();
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::SlotsTemplateBonusGameView>(); }, 10));
    const auto place
        = [](const view::BaseView& view, const char* button) { return view.getButton(button)->bounds(view.stage()); };
    EXPECT_TRUE(place(*game.machine(), "spinButton")
                    .intersected(place(*game.find<view::SlotsTemplateBonusGameView>(), "dropButton"))
                    .isEmpty())
        << "who presses \"Spin\" on and on plants nothing by that";
}

// The frame of the big wins loads together with the machine. If that fails, the machine tries again when it needs the frame.
TEST(Slots, ABigWinDoesntWaitForALostFrame)
{
    Seat game;
    display::Container& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    for (int i = popups.numChildren(); i-- > 0;) {
        if (dynamic_cast<view::SlotsTemplatePayoutFrameView*>(popups.childAt(i)))
            popups.childAt(i)->removeFromParent(true);
    }
    game.spin(house::Wish::symbols("5xWhale"));
    ASSERT_TRUE(game.waitForState("big_win"));
    game.playOn(30);
}

// Players who press on and on also hit the moment between the reels and the game.
TEST(Slots, AHastyPressDoesntSkipTheBonusGame)
{
    Seat game;
    game.spin(house::Wish::bonus());
    ASSERT_TRUE(game.waitForState("show_paylines"));
    game.press("spinButton");
    EXPECT_TRUE(game.waitForState("bonus_game", 30)) << game.state();
}

TEST(Slots, ThePlayerReadsThePaysAndLeaves)
{
    Seat game;
    game.spin(house::Wish::symbols("3xShip"));
    ASSERT_TRUE(game.waitForState("show_paylines"));
    game.seconds(1);
    const auto* goldenFrame = game.machine()->getControl("winShine");
    EXPECT_EQ(goldenFrame->alpha(), 1);
    game.press("helpPaysButton");
    game.seconds(2);
    EXPECT_EQ(game.state(), "show_paytable");
    game.keepPicture("paytable");
    game.get<view::PopupManager>().clearAllPopups(true);
    game.seconds(0.5);
    EXPECT_EQ(game.state(), "idle");
    EXPECT_EQ(goldenFrame->alpha(), 0) << "the win has gone, too";

    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.find<view::SlotsTemplateView>(); }, 30));
    game.seconds(1);
    game.keepPicture("back on the map");
}

TEST(Slots, SpinsFollowByThemselvesUntilTheyAreStopped)
{
    Seat game;
    for (const house::Wish& wish :
        {house::Wish::lose(), house::Wish::symbols("3xShip"), house::Wish::symbols("5xWhale"), house::Wish::lose()})
        game.casino().plan().spin(wish);
    game.machine()->getButton("spinButton")->dispatch(display::EventType::LongPress);
    int spins = 0;
    std::string last = "idle";
    EXPECT_TRUE(game.waitFor(
        [&] {
            if (const std::string now = game.state(); now != last)
                spins += (last = now) == "bet_spin";
            game.goOn();
            return spins == 4;
        },
        60));
    game.seconds(0.5);
    game.keepPicture("auto-spin");
    EXPECT_LT(game.machine()->getButton("autoSpinButton")->alpha(), 1) << "not ready, also after a big win";
    game.press("autoSpinStopButton");
    EXPECT_TRUE(game.waitForState("idle", 30)) << game.state();

    for (int i = 0; i < 2; ++i)
        game.casino().plan().spin(house::Wish::lose());
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const double before = player.chips;
    game.press("autoSpinButton");
    game.seconds(0.5);
    game.keepPicture("auto-spin-choice");
    const Ref picker(dynamic_cast<view::BaseView*>(game.machine()->childAt(game.machine()->numChildren() - 1)));
    game.hand.tap(picker->getList("options")->rowFor(2));
    game.frames(3);
    EXPECT_FALSE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/Click.mp3")) << "25 spins are still locked";
    game.hand.tap(game.machine()->getButton("autoSpinButton"));
    EXPECT_FALSE(picker->stage()) << "a second press closes the choice instead of taking its last number";
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(2);
    EXPECT_TRUE(game.waitForState("bet_spin"));
    EXPECT_TRUE(game.waitForState("idle", 30)) << "by itself";
    EXPECT_EQ(player.chips, before - 2. * 20 * player.defaultLineBet);

    for (int i = 0; i < 3; ++i)
        game.casino().plan().spin(house::Wish::lose());
    game.machine()->getButton("spinButton")->dispatch(display::EventType::LongPress);
    EXPECT_TRUE(game.waitForState("bet_spin"));
    game.press("autoSpinStopButton");
    game.seconds(0.5);
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(2);
    EXPECT_EQ(game.state(), "bet_spin") << "the last one still turns";
    EXPECT_TRUE(game.waitForState("idle", 30));
    EXPECT_EQ(player.chips, before - 5. * 20 * player.defaultLineBet);
}

// "Spin" comes to the place of "Stop" as soon as the reels rest.
TEST(Slots, ASecondTapOnStopBeginsNoSpin)
{
    Seat game;
    game.casino().plan().spin(house::Wish::lose());
    game.machine()->getButton("spinButton")->dispatch(display::EventType::LongPress);
    ASSERT_TRUE(game.waitForState("bet_spin"));
    game.seconds(0.3);
    game.press("spinButton"); // stops the reels
    game.press("autoSpinStopButton");
    ASSERT_TRUE(game.waitForState("idle", 1)) << game.state();
    game.press("spinButton");
    EXPECT_EQ(game.state(), "idle");
    game.seconds(1.2);

    game.guest().slots.socialSpins[4101] = 1;
    game.get<model::SlotsBankModel>().setSocialSpinCount(4101, 1);
    game.casino().plan().spin(house::Wish::lose());
    game.casino().plan().spin(house::Wish::freeSpins());
    for (int i = 0; i < 20; ++i)
        game.casino().plan().spin(house::Wish::lose());
    for (const auto& [button, spins] :
        {std::pair{"socialSpinsButton", "social_spins_spin"}, {"spinButton", "free_spins_intro"}}) {
        game.press(button);
        ASSERT_TRUE(game.waitForState(spins));
        for (int presses = 0; presses < 100 && game.state() != "idle"; ++presses) {
            game.press("spinButton");
            game.seconds(0.5);
        }
        game.press("spinButton");
        EXPECT_EQ(game.state(), "idle") << "nor after " << spins;
        game.seconds(1.2);
    }
    game.press("spinButton");
    EXPECT_TRUE(game.waitForState("bet_spin", 1));
}

TEST(Slots, ATapBesideTheSumOfFreeSpinsIsNoStop)
{
    Seat game;
    game.casino().plan().spin(house::Wish::freeSpins());
    game.casino().plan().spin(house::Wish::win(500));
    for (int i = 0; i < 20; ++i)
        game.casino().plan().spin(house::Wish::lose());
    game.press("spinButton");
    ASSERT_TRUE(game.waitForState("free_spins_intro"));
    game.seconds(5);
    game.press("spinButton");
    ASSERT_TRUE(game.waitForState("free_spins_summary", 100)) << game.state();
    game.seconds(3);
    game.goOn();
    game.seconds(1);
    ASSERT_EQ(game.state(), "free_spins_summary");
    game.press("spinButton"); // it says "Spin" already, a moment too early
    ASSERT_TRUE(game.waitForState("idle", 1));
    game.press("spinButton");
    EXPECT_TRUE(game.waitForState("bet_spin", 1));
}

TEST(Slots, ASecondTapStopsTheReels)
{
    Seat game;
    game.spin(house::Wish::lose());
    game.seconds(0.3);
    game.press("spinButton");
    EXPECT_TRUE(game.waitForState("idle", 1.5)) << "as soon as the answer is there";

    // The server requires a pause between two spins; the client waits for it by itself.
    game.spin(house::Wish::lose());
    game.press("spinButton");
    EXPECT_TRUE(game.waitForState("quick_stop_requested", 1.6));
    bool isThirdHeard = false;
    EXPECT_TRUE(game.waitFor(
        [&] {
            const char* third = "sounds/SlotThemes/HarbourLights/reelStop3.mp3";
            isThirdHeard |= bool(game.machine()->localSoundManager()->getTrackBySoundId(third));
            return game.state() == "idle";
        },
        1.5));
    EXPECT_FALSE(isThirdHeard) << "one sound for all reels";

    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const auto spins = [&] { return std::ranges::count(game.casino().visits(), "slots/dospin", &house::Visit::path); };
    const auto before = spins();
    player.chips.set(20 * player.defaultLineBet);
    game.press("spinButton");
    game.hand.key(device::Key::Period); // raises the bet during the pause
    game.seconds(2);
    EXPECT_EQ(game.state(), "idle");
    EXPECT_EQ(spins(), before) << "the player can't pay the higher price";
    game.get<view::PopupManager>().clearAllPopups(true); // the shop

    player.chips.set(5);
    game.press("spinButton");
    game.seconds(0.5);
    EXPECT_EQ(game.state(), "idle") << "not without chips";
    game.get<view::PopupManager>().clearAllPopups(true); // the shop
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(2);
    EXPECT_TRUE(game.waitForState("continue_auto_spins", 1));
    EXPECT_TRUE(game.waitForState("idle", 1)) << "nor by themselves";
}

// At each machine of the map: a win, a loss, free spins, and back.
TEST(Slots, EveryMachineOfTheMapTurns)
{
    const std::pair<int, const char*> machines[]
        = {{4101, "3xShip"}, {4102, "3xBee"}, {4103, "3xHare"}, {4104, "3xFan"}, {4105, "3xBell"}};
    for (const auto& [id, win] : machines) {
        SCOPED_TRACE(id);
        Road game;
        std::string errors;
        setLogSink([&errors](Level level, std::string_view line) {
            if (level == Level::ERROR)
                errors += std::string(line) + "\n";
        });
        if (!game.sitDown(id) || !game.waitForState("idle", 30)) {
            ADD_FAILURE() << "nobody can play here";
            continue;
        }
        const std::string picture = "machine-" + std::to_string(id) + "-";
        auto& player = game.get<model::ZAZSlotsPlayerModel>();
        for (const auto& [name, wish] : {std::pair("won", house::Wish::symbols(win)), std::pair("lost", house::Wish::lose()),
                 std::pair("free", house::Wish::freeSpins())}) {
            game.spin(wish);
            for (int moment = 0; moment < 12; ++moment) {
                game.seconds(0.15);
                game.keepPicture((picture + name + std::to_string(moment)).c_str());
            }
            game.playOn();
            EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips) << name;
            game.seconds(1);
            game.keepPicture((picture + name + "-shown").c_str());
        }
        game.seconds(2);
        const auto place = [&game](const char* id) { return game.machine()->getControl(id)->bounds(game.machine()); };
        EXPECT_TRUE(place("socialSpinsButton").intersected(place("progressiveJackpotBanner")).isEmpty())
            << "gifts of neighbours are seen";
        game.get<model::IMasterControlProgram>().executeAction("back");
        EXPECT_TRUE(
            game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.find<view::SlotsTemplateView>(); }, 30));
        game.keepPicture((picture + "left").c_str());
        setLogSink(nullptr);
        EXPECT_EQ(errors, "");
    }
}

TEST(Slots, ThePlayerPicksTheBonus)
{
    const struct {
        int specId;
        const char* theme;
        Value wish; // the prizes of the first picks, in bets
    } games[] = {
        {4101, "HarbourLights", Value::list({3, 5, 1})},
        {4103, "AuroraExpress", Value::list({15, 2, 1})},
        {4104, "PearlTheatre", Value::list({"PICKS_PAYOUT_MULTIPLIER", 5, 1, 3})},
    };
    for (const auto& each : games) {
        Seat game(each.specId);
        EXPECT_EQ(game.machine()->themeName(), each.theme);
        const int64_t machinePictures = display::TextureMemory::used();
        auto& sounds = *game.machine()->localSoundManager();
        sounds.playThemeMusic(sounds.THEME_MUSIC_MEDIUM); // as after two wins of its best symbol
        game.spin(house::Wish::bonus(each.wish));
        ASSERT_TRUE(game.waitForState("bonus_game", 40)) << each.theme;
        ASSERT_TRUE(game.waitFor([&] { return game.find<view::SlotsTemplateBonusGameView>(); }, 20)) << each.theme;
        game.seconds(1);
        EXPECT_LE(display::TextureMemory::used(), machinePictures) << "the machine makes room";
        const auto* music = sounds.getTrackBySoundId("sounds/SlotThemes/" + std::string(each.theme) + "/themeMusic2.mp3");
        EXPECT_GT(music->volume(), 0.1) << each.theme << " plays on";
        const std::string picture = std::string("bonus-") + each.theme + "-";
        game.keepPicture((picture + "0").c_str());
        int taps = 0;
        for (int item = 0; item < 12 && game.state() == "bonus_game"; ++item) {
            auto* bonus = game.find<view::SlotsTemplateBonusGameView>();
            auto* thing = bonus->getControlFromGroup("pickItem", item * 5 % 12);
            if (!thing->touchable())
                continue;
            game.hand.tap(thing->toStage({68, 67}) * (1280 / bonus->stage()->size().width));
            ++taps;
            game.seconds(0.25);
            if (taps == 1)
                game.keepPicture((picture + "1").c_str());
            game.seconds(0.9);
            EXPECT_TRUE(taps > 1 || bonus->getLocLabel("bonusTotal")->text() != "0") << each.theme;
            if (taps == 2)
                game.keepPicture((picture + "2").c_str());
            game.seconds(1.1);
            if (taps == 3)
                game.keepPicture((picture + "3").c_str());
        }
        EXPECT_GE(taps, 2) << each.theme;
        EXPECT_TRUE(game.waitForState("bonus_game_summary", 15)) << each.theme;
        game.keepPicture((picture + "summary").c_str());
        game.playOn();
        EXPECT_EQ(game.machine()->findChildByNameR("night", *game.machine(), 1)->alpha(), 0)
            << "it has lifted from " << each.theme;
        auto& player = game.get<model::ZAZSlotsPlayerModel>();
        EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips) << each.theme;
        game.seconds(1);
        game.keepPicture((picture + "after").c_str());
    }
}

// The content of a mystery gift must stay hidden until the player opens one: in counters, and in messages about the spin.
TEST(Slots, AGiftKeepsItsSecret)
{
    Seat game(4102);
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    game.watch({"SlotsBetSpinWinSignal", "BAMSignal"});
    const double before = player.chips, bet = 20. * player.defaultLineBet;
    game.spin(house::Wish::read(json::read(R"({"gift": 8})")));
    ASSERT_TRUE(game.waitForState("mystery_bonus"));
    game.seconds(2);
    game.keepPicture("gift-1");
    EXPECT_EQ(player.chips, before - bet);
    EXPECT_EQ(game.takeHeard(), std::vector<std::string>{"BAMSignal"});
    game.press("HitBox2");
    game.seconds(1);
    game.keepPicture("gift-2");
    EXPECT_GE(player.chips, before + 7 * bet);
    game.playOn();
    EXPECT_EQ(game.takeHeard(), std::vector<std::string>{"SlotsBetSpinWinSignal"});
    EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips);
}

TEST(Slots, SpinsWaitBehindTheJackpot)
{
    Seat game(4103);
    const auto spins = [&] { return std::ranges::count(game.casino().visits(), "slots/dospin", &house::Visit::path); };
    game.casino().plan().spin(house::Wish::read(json::read(R"({"jackpot": true})")));
    game.casino().plan().spin(house::Wish::lose());
    game.machine()->getButton("spinButton")->dispatch(display::EventType::LongPress);
    auto& popups = game.get<view::PopupManager>();
    ASSERT_TRUE(game.waitFor([&] { return popups.isPopupShown<view::JackpotDialogView>(); }, 30));
    const auto before = spins();
    const double bet = game.machine()->getContextValue("totalBet").toNumber();
    game.hand.key(device::Key::KeypadPlus); // raises the bet
    game.hand.key(' ');
    game.seconds(15);
    game.keepPicture("jackpot");
    EXPECT_EQ(spins(), before) << "nobody spins behind its back";
    EXPECT_EQ(game.machine()->getContextValue("totalBet").toNumber(), bet);
    popups.clearAllPopups(true);
    EXPECT_TRUE(game.waitFor([&] { return spins() > before; }, 30)) << game.state();
    game.press("autoSpinStopButton");
}

// A board waits for the player's picks; tapping quickly must not skip anything.
TEST(Slots, ABoardWaitsForThePlayer)
{
    const struct {
        const char* game;
        int times;
        const char *stages, *total, *withMultipliers;
    } games[] = {
        // Six of twelve picks are shown; a prize that gives a pick adds one.
        {"AndLoseGameView", 30, R"([{"initialPicks": 6, "picks": [{"type": "PICKS_PAYOUT_MULTIPLIER", "amount": 2, "amount2": 1},
            {"type": "PAYOUT_MULTIPLIER", "amount": 1}, {"type": "PAYOUT_MULTIPLIER", "amount": 2},
            {"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "PAYOUT_MULTIPLIER", "amount": 4},
            {"type": "PAYOUT_MULTIPLIER", "amount": 5}, {"type": "PAYOUT_MULTIPLIER", "amount": 6}]}])",
            "2,300", "2,300"},
        // The second stage continues with the remaining picks and the multiplier of the first. The third one is empty.
        {"GameView", 1, R"([
            {"picks": [{"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "BONUS_MULTIPLIER", "amount": 2}, {"type": "GOTO"}],
             "choices": [{"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "BONUS_MULTIPLIER", "amount": 2}, {"type": "BUST"}]},
            {"picks": [{"type": "SPINS", "amount": 5}, {"type": "PAYOUT_MULTIPLIER", "amount": 1}, {"type": "BUST"},
                {"type": "PICKS_REMAIN_MULTIPLIER", "amount": 1, "amount2": 9}]},
            {"picks": []}, {"picks": [{"type": "PAYOUT_MULTIPLIER", "amount": 50}]}])",
            "400", "800"},
    };
    Seat game;
    util::Serialization serializer{util::Serialization::Lenient};
    for (const auto& each : games) {
        const auto outcome = serializer.fromObject<data::betable::SlotsOutcome>(Value::map(
            {{"bonusResult", Value::map({{"_type", "PickBonusResult"}, {"bet", 100}, {"stages", json::read(each.stages)}})}}));
        const auto spec = serializer.fromObject<dataModel::spec::SlotMachineSpec>(Value::map({{"theme", "Harbour Lights"},
            {"bonusGameClass", std::string("view.slots.SlotsTemplateMultilevelPickBonus") + each.game},
            {"bonusGameLayout", game.machine()->spec().bonusGameLayout()}}));
        for (int time = 0; time < each.times; ++time) {
            SCOPED_TRACE(each.game + std::to_string(time));
            int numEnds = 0;
            Scope scope;
            const Ref<view::BaseView> bonus
                = game.get<view::IBonusGames>().open(*spec, *outcome, scope.bind([&numEnds](const Value&) { ++numEnds; }));
            ASSERT_TRUE(bonus);
            game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, bonus);
            game.seconds(time ? 3 : 60);
            EXPECT_EQ(bonus->getContextValue("totalAmount"), "0") << "nobody plays for the player";
            std::minstd_rand dice{unsigned(time + 1)};
            for (int tap = 0; tap < 300 && !numEnds; ++tap) {
                auto* thing = bonus->getControlFromGroup("pickItem", int(dice() % 12));
                if (!thing->touchable())
                    continue;
                game.hand.tap(thing->toStage({68, 67}) * (1280 / bonus->stage()->size().width));
                game.frames(int(dice() % (time % 2 ? 12 : 60)));
            }
            EXPECT_TRUE(game.waitFor([&] { return numEnds > 0; }, 30));
            if (!time)
                game.keepPicture((std::string("board-") + each.game).c_str());
            EXPECT_EQ(bonus->getContextValue("picksRemaining"), 0);
            EXPECT_EQ(bonus->getContextValue("totalAmount"), each.total);
            EXPECT_EQ(bonus->getContextValue("totalAmountWithMultiplier"), each.withMultipliers);
            game.seconds(2);
            EXPECT_EQ(numEnds, 1);
            bonus->removeFromParent(true);
        }
    }
}
