#include "accounts/MobileLoginView2.h"
#include "doors/Accounts.h"
#include "doors/Map.h"
#include "doors/Store.h"
#include "games/MasterControlProgram.h"
#include "hud/HUD.h"
#include "kit/Label.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/PlayerSettingsData.h"
#include "records/ProductInfo.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

struct Lobby : Application {
    explicit Lobby(const std::function<void(Lobby&)>& beforeLogin = {})
    {
        open();
        seconds(2);
        if (beforeLogin)
            beforeLogin(*this);
        logIn(*this);
        seconds(3);
    }
    std::vector<view::LobbyMapSlotsView*> maps()
    {
        display::Container& shown = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        std::vector<view::LobbyMapSlotsView*> maps;
        for (int i = 0; i < shown.numChildren(); ++i) {
            if (auto* map = dynamic_cast<view::LobbyMapSlotsView*>(shown.childAt(i)))
                maps.push_back(map);
        }
        return maps;
    }
    view::HUD* hud()
    {
        return dynamic_cast<view::HUD*>(get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, view::HUD::NAME));
    }
    int countBars()
    {
        const display::Container& bars = get<view::ViewLayerManager>().layer(view::Layer::HUD);
        int count = 0;
        for (int i = 0; i < bars.numChildren(); ++i)
            count += dynamic_cast<const view::HUD*>(bars.childAt(i)) != nullptr;
        return count;
    }
    bool isLoading() { return get<view::ViewLayerManager>().layer(view::Layer::OVERLAY).numChildren() > 0; }
};

}

TEST(Lobby, ComesUpBehindTheLoadingView)
{
    Lobby game;
    ASSERT_EQ(game.maps().size(), 1u);
    EXPECT_TRUE(game.maps()[0]->isLoaded());
    EXPECT_FALSE(game.isLoading());

    // As after each game: the old lobby stays until the loading view covers it.
    const Weak<view::LobbyMapSlotsView> before = game.maps()[0];
    game.get<signals::command::DisplayMapLobbyCommandSignal>().dispatch(4001);
    game.frames(1);
    EXPECT_TRUE(before && before->stage());
    EXPECT_TRUE(game.isLoading());
    game.seconds(3);
    EXPECT_FALSE(before);
    ASSERT_EQ(game.maps().size(), 1u);
    EXPECT_TRUE(game.maps()[0]->visible());
    EXPECT_FALSE(game.isLoading());

    // An unknown map changes nothing.
    game.get<signals::command::DisplayMapLobbyCommandSignal>().dispatch(1);
    game.seconds(1);
    EXPECT_EQ(game.maps().size(), 1u);
    EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "map_slots_lobby");
}

TEST(Lobby, IsLeftByTheLogoutAndFoundAgain)
{
    Lobby game;
    for (int i = 0; i < 2; ++i) {
        auto press = [&](kit::Button* button) {
            ASSERT_TRUE(button);
            button->dispatch(display::EventType::Triggered);
            game.seconds(1);
        };
        press(game.hud()->getButton("menuBtn"));
        const auto place = [](const display::DisplayObject* control) { return control->bounds(control->stage()); };
        const Rect entry = place(game.hud()->miniMenu()->settings());
        press(game.hud()->miniMenu()->settings());
        auto* settings = game.get<view::PopupManager>().find("SettingsView");
        ASSERT_TRUE(settings);
        EXPECT_EQ(settings->getLabel("versionLabel")->text(), "Version: 1.0.0") << "the same in the store";
        const house::Guest& guest = *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId);
        const bool wasPrivate = guest.settings["privateProfile"].truth();
        press(settings->getButton("privateProfile"));
        const Rect exit = place(settings->getButton("logoutButton"));
        EXPECT_TRUE(entry.intersected(exit).isEmpty()) << "a second press logs nobody out";
        press(settings->getButton("logoutButton"));
        game.seconds(3);
        const auto* login = game.find<view::MobileLoginView2>();
        ASSERT_TRUE(login);
        EXPECT_TRUE(exit.intersected(place(login->getButton("mainFacebookButton"))).isEmpty()) << "or in again";
        EXPECT_EQ(guest.settings["privateProfile"].truth(), !wasPrivate) << "chosen just before";
        EXPECT_TRUE(game.maps().empty());
        logIn(game);
        game.seconds(3);
        ASSERT_EQ(game.maps().size(), 1u);
        EXPECT_TRUE(game.maps()[0]->visible());
        EXPECT_TRUE(game.hud());
    }
    game.keepPicture("5 back in the lobby");
}

// The lobby must open exactly once if the session ends or the connection breaks before the first record, or if the player logs
// out while it loads.
TEST(Lobby, IsThereOnce)
{
    for (const house::Mishap& mishap : {house::Mishap{.path = "common/playerData", .status = 401},
             house::Mishap{.path = "common/playerData", .kind = house::Mishap::HangUp, .times = 3}}) {
        Lobby game([&](Lobby& game) { game.casino().plan().mishap(mishap); });
        game.seconds(10);
        EXPECT_EQ(game.maps().size(), 1u);
        EXPECT_EQ(game.countBars(), 1);
        EXPECT_FALSE(game.isLoading());
    }
    Lobby game;
    for (const int frames : {0, 1, 2, 3, 5, 8, 30}) {
        SCOPED_TRACE(frames);
        for (int i = 0; i < 2; ++i)
            game.get<signals::command::DisplayMapLobbyCommandSignal>().dispatch(4001);
        game.frames(frames);
        game.signal("ForceReturnToLobbySignal").dispatch();
        game.frames(frames);
        game.signal("LogoutSignal").dispatch();
        game.signal("ForceReturnToLobbySignal").dispatch(); // the button of a message from before the logout
        game.get<service::IPlayerService>().updatePlayerData();
        game.seconds(5);
        EXPECT_EQ(game.maps().size(), 0u);
        EXPECT_EQ(game.countBars(), 0);
        logIn(game);
        game.seconds(5);
        EXPECT_EQ(game.maps().size(), 1u);
        EXPECT_EQ(game.countBars(), 1);
    }
}

// The cross of the dialog below lies at the same place.
TEST(Lobby, ClosesOneDialogWithADoubleClick)
{
    Lobby game;
    const auto& popups = game.get<view::PopupManager>();
    for (const double slowest : {1. / 60, 2.}) { // closing a dialog may take a while
        for (const char* dialog : {"HelpView", "HelpPageView"}) {
            game.get<view::PopupManager>().open(dialog, {.queueable = false});
            game.seconds(2);
            ASSERT_TRUE(popups.find(dialog) && popups.find(dialog)->isLoaded());
        }
        const Point cross = Hand::pixel(*popups.find("HelpPageView")->getButton("closeButton"));
        game.hand.tap(cross);
        game.get<device::Input>().touch(0, display::TouchPhase::Began, cross);
        game.frames(1, slowest);
        game.get<device::Input>().touch(0, display::TouchPhase::Ended, cross);
        game.seconds(1);
        EXPECT_FALSE(popups.isOpen("HelpPageView"));
        EXPECT_TRUE(popups.isOpen("HelpView"));
        game.hand.tap(cross);
        game.seconds(1);
        EXPECT_FALSE(popups.isOpen("HelpView"));
    }
}

// Nothing seems to happen, so the player taps again, and the dialog comes just then.
TEST(Lobby, PressesNothingInADialogThatHasJustCome)
{
    Lobby game;
    auto& popups = game.get<view::PopupManager>();
    popups.open("HelpView", {.queueable = false});
    const Point cross = Hand::pixel(*game.openedDialog("HelpView")->getButton("closeButton"));
    game.hand.tap(cross);
    game.seconds(1);
    ASSERT_FALSE(popups.isOpen("HelpView"));
    game.hand.tap(cross);
    game.seconds(1);
    popups.open("HelpView", {.queueable = false});
    ASSERT_TRUE(game.waitForDialog("HelpView"));
    for (const double pause : {0.2, 0.6, 0.4, 0.4}) { // without looking
        game.seconds(pause);
        game.hand.tap(cross);
    }
    game.seconds(0.5);
    EXPECT_TRUE(popups.isOpen("HelpView"));
    game.hand.tap(cross);
    EXPECT_FALSE(popups.isOpen("HelpView"));

    popups.open("HelpView", {.queueable = false});
    ASSERT_TRUE(game.waitForDialog("HelpView"));
    game.seconds(0.5);
    game.hand.tap(cross);
    EXPECT_FALSE(popups.isOpen("HelpView")) << "who closes several dialogs in a row needn't wait";

    popups.open("HelpView", {.queueable = false});
    game.seconds(3);
    for (const bool isThere : {false, true}) { // at first the place is empty
        for (const char* layer : {view::Layer::GAME, view::Layer::HUD, view::Layer::POPUP})
            game.get<view::ViewLayerManager>().layer(layer).setVisible(isThere);
        game.hand.tap(cross);
    }
    EXPECT_TRUE(popups.isOpen("HelpView"));
}

TEST(Lobby, CountsAllTapsOfTwoThumbs)
{
    using enum device::TouchPhase;
    Lobby game;
    game.get<view::PopupManager>().open("SettingsView", {.queueable = false});
    game.seconds(2);
    auto* settings = game.get<view::PopupManager>().find("SettingsView");
    ASSERT_TRUE(settings && settings->isLoaded());
    const Point left = Hand::pixel(*settings->getButton("privateProfile")),
                right = Hand::pixel(*settings->getButton("chatToasters"));
    const auto& chosen = *game.get<model::ZAZSlotsPlayerModel>().settings;
    const bool before = chosen.privateProfile;
    const auto touch = [&](int thumb, device::TouchPhase phase) {
        game.get<device::Input>().touch(thumb, phase, thumb == 1 ? left : right);
        game.frames(2);
    };
    touch(1, Began);
    touch(2, Began);
    touch(1, Ended);
    EXPECT_EQ(chosen.privateProfile, !before);
    touch(1, Began);
    touch(1, Ended);
    EXPECT_EQ(chosen.privateProfile, before);

    touch(2, Ended);
    game.get<view::PopupManager>().clearAllPopups(); // as on the way to the lobby
    game.seconds(1);
    const Value& saved = game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId)->settings;
    EXPECT_EQ(saved["showChatToasters"], Value(false)) << "saved, however the dialog goes";
}

TEST(Lobby, SpeaksAnotherLanguageAtOnce)
{
    Lobby game;
    const auto price = [&] { return game.get<service::IProductStoreService>().getProductsList().at(12)->price; };
    EXPECT_EQ(game.hud()->miniMenu()->settings()->label(), "Settings");
    EXPECT_EQ(price(), "USD\u00a04.99");
    game.get<service::IPlayerService>().setLocale("de");
    game.seconds(6);
    ASSERT_TRUE(game.hud());
    EXPECT_EQ(game.hud()->miniMenu()->settings()->label(), "Einstellungen");
    EXPECT_EQ(price(), "4,99\u00a0USD");
    EXPECT_EQ(game.maps().size(), 1u);

    // The device keeps the choice even if the request fails.
    game.casino().plan().mishap({.path = "common/setlocale", .times = -1});
    game.get<service::IPlayerService>().setLocale("fr");
    game.seconds(20);
    ASSERT_TRUE(game.hud());
    EXPECT_EQ(game.hud()->miniMenu()->settings()->label(), "Réglages");
    EXPECT_EQ(game.maps().size(), 1u);
    EXPECT_FALSE(game.get<view::PopupManager>().isModalShown());
}
