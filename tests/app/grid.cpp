#include "doors/Accounts.h"
#include "games/Jackpots.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyButton2.h"
#include "lobby/LobbyView.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/IsInteractive.h"
#include "slots/machine/SlotMachineView.h"
#include "sounds/SoundManager.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using model::MasterControlProgram;
using ui::controls::LobbyButton2;

// The game with other games than the map, as by ./play --games slots,blackjack
struct Casino : Application {
    Casino(const char* name, std::vector<std::string> games, device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen, .games = std::move(games)})
        , name(name)
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    void look(const std::string& what) { keepPicture((name + " " + what).c_str()); }
    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        frames(2);
    }
    void goBack()
    {
        get<view::PopupManager>().clearAllPopups(true); // bingo shows help to new players
        auto* hud = dynamic_cast<view::BaseView*>(get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, "HUD"));
        ASSERT_TRUE(hud);
        tap(hud->getControl("backBtn", true));
        seconds(6);
    }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }
    view::BaseView* lobby() // the one shown within the common frame of lobbies
    {
        auto* frame = dynamic_cast<view::LobbyView*>(
            get<view::ViewLayerManager>().layerGetChildByName(view::Layer::GAME, view::LobbyView::NAME));
        auto* layer = frame ? frame->getLayer(view::LobbyView::LOBBY) : nullptr;
        return layer && layer->numChildren() ? dynamic_cast<view::BaseView*>(layer->childAt(layer->numChildren() - 1)) : nullptr;
    }
    void expectWholeStreet() // the background of all lobbies must have no gaps
    {
        auto* frame = dynamic_cast<view::BaseView*>(
            get<view::ViewLayerManager>().layerGetChildByName(view::Layer::GAME, view::LobbyView::NAME));
        std::vector<double> places;
        for (int i = 0; i < frame->getControlGroupLength("lobbyBackgroundSlice"); ++i)
            places.push_back(frame->getControlFromGroup("lobbyBackgroundSlice", i)->x());
        std::ranges::sort(places);
        for (size_t i = 1; i < places.size(); ++i)
            EXPECT_NEAR(places[i] - places[i - 1], 240, 1);
    }
    bool hasStreetMusic()
    {
        return std::ranges::any_of(std::array{"sounds/UI/Promenade.mp3", "sounds/Poker/Quay.mp3"}, [this](const char* tune) {
            const sounds::Sound* track = get<sounds::SoundManager>().getTrackBySoundId(tune);
            return track && track->isPlaying() && track->volume() > 0;
        });
    }
    LobbyButton2* tile(int index) { return lobby()->getFromGroup<LobbyButton2>("lobbyButton", index); }
    // The machines of all pages: "4301 LowLimit", with "!" if it can be tapped.
    std::string tiles()
    {
        std::string shown;
        for (;;) {
            for (int i = 0; i < lobby()->getControlGroupLength("lobbyButton"); ++i) {
                if (const auto& data = tile(i)->data())
                    shown += std::to_string(data->specId()) + " " + LobbyButton2::skinFor(*data, data->startDate.isSet())
                        + (tile(i)->getControl("hitarea")->touchable() ? "! " : " ");
            }
            auto* next = lobby()->getButton("rightPageButton");
            if (!next->visible() || !next->isEnabled())
                return shown;
            shown += "| ";
            tap(next);
            seconds(0.5);
            look("page " + std::to_string(++page));
        }
    }

    Ref<LobbyButton2::Data> withJackpot() // the first machine with a jackpot on this page
    {
        for (int i = 0; i < lobby()->getControlGroupLength("lobbyButton"); ++i) {
            if (const auto& data = tile(i)->data(); data && data->contributionRatio > 0)
                return data;
        }
        return nullptr;
    }

    const std::string name;
    int page = 1;
};

}

TEST(Grid, LeadsToEachMachineAndBack)
{
    Casino game("tablet", {"slots"});
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_LOBBY);
    ASSERT_TRUE(game.lobby());
    game.look("first steps");
    game.tap(game.tile(0));
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_GAME);
    game.seconds(12);
    game.look("machine");
    EXPECT_FALSE(game.lobby());
    game.signal("LeaveTableCommandSignal").dispatch();
    const auto isCovered = [&] { return game.get<model::IsInteractive>().isCovered(); };
    ASSERT_TRUE(game.waitFor(isCovered));
    ASSERT_TRUE(game.waitFor([&] { return !isCovered(); }, 30));
    ASSERT_TRUE(game.lobby());
    EXPECT_TRUE(game.lobby()->isLoaded()) << "the player sees no empty street";
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_LOBBY);
    EXPECT_FALSE(game.lobby()->getControl("tutorialKes")->visible()) << "the player knows the way now";
}

TEST(Grid, LetsWhoHasFreeSpinsPlayThemWithoutChips)
{
    Casino game("tablet", {"slots"});
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    game.tap(game.tile(0));
    ASSERT_TRUE(game.waitFor([&] { return player.tableId() > 0 && game.find<view::SlotMachineView>(); }, 60));
    game.seconds(5);
    game.casino().plan().spin(house::Wish::freeSpins());
    game.find<view::SlotMachineView>()->getButton("spinButton")->dispatch(display::EventType::Triggered);
    game.seconds(3);
    game.signal("LeaveTableCommandSignal").dispatch();
    ASSERT_TRUE(game.waitFor([&] { return game.lobby() && game.lobby()->isLoaded(); }, 30));
    game.seconds(6);
    game.casino().guest(player.playerId)->chips = 0; // lost elsewhere
    player.chips.set(0);
    game.tap(game.tile(0));
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_GAME);
}

TEST(Grid, ShowsWhatEachMachineIsLikeNow)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        Casino game(name, {"slots"}, screen);
        for (const uint32_t gift : {150, 4300}) // the home page comes with level 5, also into the open lobby
            game.get<model::ZAZSlotsPlayerModel>().setXp(gift);
        game.seconds(4);
        game.get<view::PopupManager>().clearAllPopups(true); // the new level
        game.seconds(1);
        game.look("page 1");
        EXPECT_EQ(game.tiles(),
            "0 LowLimit! 4311 HighLimit! 4315 LockedHi 4304 Locked! 4302 LowLimit! 4323 ComingSoon 4322 ComingSoon 4321 "
            "ComingSoon | 4301 LowLimit! 4111 LowLimit! 4115 LowLimit! 4112 LowLimit! 4302 LowLimit! 4116 LowLimit! 4120 "
            "LowLimit! 4305 LowLimit! | 4311 HighLimit! 4113 LowLimit! 4315 LockedHi 4114 Locked! 4119 Locked! 4304 "
            "Locked! 4118 Locked! 4303 Locked! | 4117 Locked! 4312 LockedLimited! 4313 LockedHi! 4314 LockedHi! 4321 "
            "ComingSoon 4322 ComingSoon 4323 ComingSoon ");

        auto* closed = game.tile(4); // a swipe turns the page wherever it begins
        ASSERT_TRUE(closed->data()->comingSoon);
        const Point from = Hand::pixel(*closed);
        for (const double way : {300., -300.}) {
            game.hand.drag(from, {from.x + way, from.y});
            game.seconds(0.5);
            EXPECT_EQ(game.lobby()->getButton("rightPageButton")->isEnabled(), way > 0);
        }

        // Between two answers of the server, the client counts the jackpot up.
        const Ref<LobbyButton2::Data> machine = game.withJackpot();
        ASSERT_TRUE(machine);
        const auto& jackpots = game.get<model::Jackpots>();
        const double before = jackpots.amount(machine->specId());
        game.seconds(10);
        game.look("jackpot");
        EXPECT_GT(jackpots.amount(machine->specId()), before);
        game.tile(2)->setData(nullptr); // empty tiles on the last page must stop counting
        game.seconds(0.2);

        // A locked machine can be unlocked for the premium currency.
        auto* locked = game.tile(0);
        ASSERT_TRUE(locked->data()->locked);
        game.tap(locked);
        game.seconds(1);
        auto* offer = game.get<view::PopupManager>().find("UnlockThemeView");
        ASSERT_TRUE(offer);
        game.look("unlock");
        game.tap(offer->getControl("unlockButton"));
        game.seconds(2);
        EXPECT_FALSE(game.tile(0)->data()->locked);
    }
}

TEST(Chooser, LeadsToTheGamesOnOffer)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        Casino game(name, {"slots", "blackjack", "poker"}, screen);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
        ASSERT_TRUE(game.lobby());
        game.look("chooser");
        game.tap(game.lobby()->getControl("videoPokerButton")); // not among the games on offer
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
        game.tap(game.lobby()->getControl("pokerButton"));
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
        game.seconds(2);
        game.look("chooser hold'em");
        EXPECT_TRUE(game.lobby()->hasControl("cashGamesView"));
        game.get<model::IMasterControlProgram>().executeAction(MasterControlProgram::ACTION_BACK);
        game.seconds(2);
        game.tap(game.lobby()->getControl("slotsButton"));
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_LOBBY);
        game.seconds(0.5);
        game.look("chooser fades");
        game.seconds(1);
        EXPECT_TRUE(game.lobby()->hasControl("gridContainer"));
    }
}

// Machines of the same theme have the same picture: at this level the last one and the first one.
TEST(Chooser, HangsPosterAfterPoster)
{
    Casino game("posters", {"slots", "blackjack"});
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    for (uint32_t xp = 1000; player.level() < 36; xp += xp / 20)
        player.setXp(xp);
    game.tap(game.lobby()->getControl("slotsButton"));
    game.seconds(3);
    game.goBack();
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
    const auto* poster = game.lobby()->getControl("poster");
    ASSERT_TRUE(poster);
    for (int i = 0; i < 20; ++i) {
        for (const double alpha : {1, 0})
            ASSERT_TRUE(game.waitFor([&] { return poster->alpha() == alpha; }, 6)) << i;
    }
}

namespace {

// All games.
const std::vector<std::string> wholeHouse{"map:4001", "slots", "blackjack", "videopoker", "poker", "bingo", "keno"};

}

TEST(House, HasAStreetWithoutGaps)
{
    Casino game("street", wholeHouse, {1280, 800, 160});
    game.seconds(6);
    game.goBack();
    for (int i = 0; i < 5; ++i) { // a device that is busy with something else, now and then
        game.frames(80, 0.2);
        game.seconds(5);
        game.expectWholeStreet();
    }
}

// From the map, where new players begin, to all other games.
TEST(House, OpensAllItsDoors)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        Casino game(name, wholeHouse, screen);
        game.seconds(6);
        ASSERT_EQ(game.state(), MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
        game.look("house 0 coast");
        const std::pair<const char*, const char*> doors[] = {{"blackjackButton", MasterControlProgram::STATE_BLACKJACK_LOBBY},
            {"videoPokerButton", MasterControlProgram::STATE_VIDEOPOKER_LOBBY},
            {"pokerButton", MasterControlProgram::STATE_POKER_LOBBY}, {"bingoButton", MasterControlProgram::STATE_BINGO_LOBBY},
            {"kenoButton", MasterControlProgram::STATE_KENO_LOBBY}, {"slotsButton", MasterControlProgram::STATE_SLOTS_LOBBY},
            {"mapButton", MasterControlProgram::STATE_MAP_SLOTS_LOBBY}};
        const std::set<std::string> ownMusic{MasterControlProgram::STATE_POKER_LOBBY, MasterControlProgram::STATE_BINGO_LOBBY,
            MasterControlProgram::STATE_MAP_SLOTS_LOBBY};
        for (const auto& [door, lobby] : doors) {
            game.goBack();
            ASSERT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY) << "before " << door;
            game.expectWholeStreet();
            EXPECT_TRUE(game.hasStreetMusic()) << "before " << door;
            game.look("house 1 doors");
            game.tap(game.lobby()->getControl(door));
            EXPECT_TRUE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/Click.mp3")) << door;
            game.seconds(6);
            ASSERT_EQ(game.state(), lobby);
            EXPECT_EQ(game.hasStreetMusic(), !ownMusic.contains(lobby)) << door;
            game.look(std::string("house 2 ") + door);
        }
        const Weak<view::LobbyMapSlotsView> map = game.find<view::LobbyMapSlotsView>();
        ASSERT_TRUE(map);
        map->getControlFromGroup("mapButton", 0)->dispatch(display::EventType::Triggered); // the way into a harbour takes 2 s
        game.seconds(1.95);
        game.get<model::IMasterControlProgram>().executeAction(MasterControlProgram::ACTION_BACK);
        EXPECT_TRUE(map && map->stage()) << "it stays until the loading view covers it";
        game.seconds(3);
        EXPECT_FALSE(map);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY) << "who turns back isn't led into the harbour";
    }
}

// The inbox opens by itself for new letters, but not for those that the player has seen arriving in it.
TEST(House, ShowsLettersOnce)
{
    Casino game("letters", {"keno", "videopoker"});
    const auto learn = [&game](double experience) {
        game.guest().learn(experience, game.casino().now());
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(2);
    };
    const auto isShownBehind = [&game](const char* door) {
        game.get<view::PopupManager>().clearAllPopups(true);
        game.tap(game.lobby()->getControl(door));
        game.seconds(3);
        return game.get<view::PopupManager>().isOpen("InboxDialogView");
    };
    learn(100);
    EXPECT_TRUE(isShownBehind("kenoButton"));
    learn(200);
    game.goBack();
    EXPECT_FALSE(isShownBehind("videoPokerButton"));
}

TEST(House, OpensOneDoorToTwoFingers)
{
    Casino game("two fingers", wholeHouse);
    game.seconds(6);
    game.goBack();
    for (auto phase : {device::TouchPhase::Began, device::TouchPhase::Ended}) {
        int finger = 0;
        for (const char* door : {"mapButton", "slotsButton"})
            game.get<device::Input>().touch(++finger, phase, Hand::pixel(*game.lobby()->getControl(door)));
        game.frames(1);
    }
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
}

// The lobby stays visible until the loading view covers it. A tap in between would lead into a game without a player.
TEST(House, ClosesItsDoorsAtTheLogout)
{
    Casino game("logout", wholeHouse);
    game.seconds(6);
    game.goBack();
    auto* door = game.lobby()->getControl("mapButton");
    game.signal("LogoutSignal").dispatch();
    game.tap(door);
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
}

// Leaving a machine leads back to the lobby from which it was opened: grid or map.
TEST(House, LeadsBackFromItsMachines)
{
    Casino game("machines", wholeHouse);
    game.seconds(6);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
    display::Container& views = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
    auto* coast = dynamic_cast<view::BaseView*>(views.childAt(views.numChildren() - 1));
    ASSERT_TRUE(coast);
    game.tap(coast->getControlFromGroup("mapButton", 0));
    game.seconds(15);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.goBack();
    game.seconds(6);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_MAP_SLOTS_LOBBY);

    game.goBack();
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
    game.tap(game.lobby()->getControl("slotsButton"));
    game.seconds(3);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_LOBBY);
    game.tap(game.tile(1));
    game.seconds(15);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_GAME);
    game.goBack();
    game.seconds(6);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_SLOTS_LOBBY);
    game.goBack();
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
    game.tap(game.lobby()->getControl("blackjackButton"));
    game.seconds(3);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BLACKJACK_LOBBY);
}
