#include "accounts/MobileLoginView2.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "doors/Ads.h"
#include "doors/SocialNetwork.h"
#include "net/Http.h"
#include "player/PlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "server/LoginModel.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <filesystem>
#include <fstream>

using house::Mishap;

// With any error in one answer during the start, the player gets in: automatically, by the button of a message, or by logging in
// again.
TEST(Mishaps, KeepNobodyOutside)
{
    const std::pair<const char*, Mishap::Kind> kinds[]
        = {{"Status", Mishap::Status}, {"Fail", Mishap::Fail}, {"Silence", Mishap::Silence}, {"HangUp", Mishap::HangUp},
            {"Slow", Mishap::Slow}, {"Html", Mishap::Html}, {"Garbled", Mishap::Garbled}, {"Short", Mishap::Short},
            {"Reopened", Mishap::Reopened}, {"Banned", Mishap::Banned}, {"TooOld", Mishap::TooOld}};
    for (const char* path : {"data/startup.json", "translations.json", "mobileversion", "user/login", "common/playerData"}) {
        for (const auto& [name, kind] : kinds) {
            SCOPED_TRACE(std::string(name) + " at " + path);
            Application game;
            game.watch({"InitializeLobbySignal", "GameInteractiveSignal"});
            bool isTold = false, isInteractive = false, isIn = false;
            auto look = [&] {
                isTold |= !game.takeAlerts().empty();
                for (const std::string& signal : game.takeHeard())
                    (signal == "InitializeLobbySignal" ? isIn : isInteractive) = true;
            };
            game.casino().plan().mishap({.path = path, .kind = kind});
            game.open();
            game.waitFor([&] { return look(), isInteractive || isTold; }, 120);
            game.seconds(2);
            if (look(), isTold) {
                game.press(0);
                game.seconds(5);
            }
            logIn(game);
            game.waitFor([&] { return look(), isIn; }, 120);
            if (!isIn) {
                EXPECT_TRUE(game.get<view::PopupManager>().isModalShown()) << "the player is told";
                game.signal("ReloadClientSignal").dispatch(); // presses the message's button
                game.seconds(10);
                logIn(game);
                game.seconds(10);
                EXPECT_TRUE((look(), isIn));
            }
            game.takeReported(); // broken answers are reported, also to the server
            game.takeFaults();
        }
    }
}

// If the session ends during the start, or the game was in the background for long, the message's button starts again, even if
// the start has finished meanwhile.
TEST(Mishaps, LeaveTheStartRepeatable)
{
    TestHome device;
    auto isIn = [](Application& game) {
        return game.waitFor([&] { return !game.takeHeard().empty() && !game.get<model::LoginModel>().userId.empty(); }, 30);
    };
    {
        Application game(&device);
        game.open();
        game.seconds(2);
        logIn(game);
    }
    for (const int frames : {-1, 1, 2, 3, 4, 5, 6, 8, 10, 15, 20, 61, 63, 65}) {
        SCOPED_TRACE(frames);
        Application game(&device);
        game.watch({"InitializeLobbySignal"});
        if (frames < 0)
            game.casino().plan().mishap({.path = "mobileversion", .status = 401});
        game.open();
        if (frames > 0) {
            game.frames(frames);
            game.signal("ReloadClientSignal").dispatch();
        }
        game.seconds(3);
        game.press(0);
        EXPECT_TRUE(isIn(game));
        game.seconds(5);
        EXPECT_EQ(game.get<view::ViewLayerManager>().layer(view::Layer::GAME).numChildren(), 1)
            << "no login screen below the lobby";
        game.takeReported();
    }
}

// If the line is lost at any moment of the start, the game goes on by itself as soon as it is back.
TEST(Mishaps, OfTheLineOnlyDelayTheStart)
{
    TestHome device;
    {
        Application game(&device);
        game.open();
        game.seconds(2);
        logIn(game);
    }
    for (const int frames : {2, 7, 20, 50, 63}) {
        SCOPED_TRACE(frames);
        Application game(&device);
        game.watch({"InitializeLobbySignal"});
        game.open();
        game.frames(frames);
        game.get<net::HttpClient>().setOffline(true);
        game.seconds(5);
        game.get<net::HttpClient>().setOffline(false);
        EXPECT_TRUE(game.waitFor([&] { return !game.takeHeard().empty(); }, 15));
        game.seconds(2);
        EXPECT_EQ(game.get<view::ViewLayerManager>().layer(view::Layer::GAME).numChildren(), 1);
        game.takeReported();
    }
}

// The login of a social network, and a link that is followed then, don't wait for the game's data. If the answers to both are
// lost, the game goes on after "Retry" all the same.
TEST(Mishaps, OfTheStartLoseNoNetworkLogin)
{
    TestHome device;
    const Value friends = Value::map({{"answer", "success"}, {"person", "700100"}});
    {
        Application game(&device);
        game.open();
        game.seconds(2);
        game.get<device::Script>().once("social.login", friends);
        game.get<service::IFacebookService>().login();
        game.seconds(5);
    }
    const std::vector<std::string> cases[]
        = {{"static_data.amf"}, {"static_data.amf", "user/login"}, {"translations.json", "common/appLink"}};
    for (const auto& lost : cases) {
        SCOPED_TRACE(lost.back());
        Application game(&device);
        game.watch({"InitializeLobbySignal"});
        game.get<device::Script>().once("social.login", friends);
        game.get<device::LifeCycle>().invoke({"openUrl", {"https://vesperoll.example/?sig=1&al_applink_data=%7B%7D"}});
        for (const std::string& path : lost)
            game.casino().plan().mishap({.path = path, .kind = Mishap::Silence});
        game.open();
        EXPECT_TRUE(game.waitFor([&] { return !game.takeAlerts().empty(); }, 70));
        game.press(0);
        game.seconds(10);
        EXPECT_EQ(game.takeHeard().size(), 1);
        EXPECT_EQ(game.asked("user/login"), lost.back() == "user/login" ? 2 : 1);
    }
}

// With a full or read-only disk the game works, but tells the player that the login can't be saved.
TEST(Mishaps, OfTheDiskAreTold)
{
    Application game;
    const std::string aside = game.home.path + "/data/:aside"; // files are written to this folder first
    std::filesystem::remove_all(aside);
    std::ofstream(aside) << "";
    game.watch({"InitializeLobbySignal"});
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(5);
    EXPECT_FALSE(game.takeHeard().empty());
    auto* notice = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->content->title, "This device forgets you");
}

// Players of the social network whom the server refuses get the login screen, at the start and during the game.
TEST(Mishaps, LeaveRefusedFriendsAnotherWay)
{
    TestHome device;
    const Mishap refusal{.path = "user/login", .kind = Mishap::Fail, .times = -1};
    for (const bool isRefused : {false, true}) {
        Application game(&device);
        game.watch({"InitializeLobbySignal"});
        auto screen = [&] {
            const display::Container& screens = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
            return screens.numChildren() == 1 ? dynamic_cast<view::MobileLoginView2*>(screens.childAt(0)) : nullptr;
        };
        if (isRefused)
            game.casino().plan().mishap(refusal);
        game.open();
        game.seconds(5);
        ASSERT_TRUE(screen()) << isRefused;
        game.casino().plan().clearMishaps();
        game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}}));
        screen()->getButton("mainFacebookButton")->dispatch(display::EventType::Triggered);
        game.seconds(5);
        EXPECT_FALSE(game.takeHeard().empty());
        if (!isRefused)
            continue;
        game.casino().plan().mishap(refusal);
        game.signal("ReloadClientSignal").dispatch();
        game.seconds(3);
        EXPECT_EQ(game.takeAlerts(), std::vector<std::string>{"Connection Error"});
        EXPECT_FALSE(screen());
        game.press(0);
        game.seconds(3);
        EXPECT_TRUE(screen());
    }
}

// After any error during the creation of an account, the player can try again.
TEST(Mishaps, LeaveTheLoginScreenUsable)
{
    const std::pair<const char*, Mishap::Kind> kinds[] = {{"Status", Mishap::Status}, {"Fail", Mishap::Fail},
        {"Silence", Mishap::Silence}, {"HangUp", Mishap::HangUp}, {"Html", Mishap::Html}, {"Garbled", Mishap::Garbled}};
    for (const char* path : {"user/requestcreate", "user/create", "user/login"}) {
        for (const auto& [name, kind] : kinds) {
            SCOPED_TRACE(std::string(name) + " at " + path);
            Application game;
            game.watch({"InitializeLobbySignal"});
            game.open();
            game.seconds(3);
            const display::Container& screens = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
            ASSERT_EQ(screens.numChildren(), 1);
            const Ref<view::MobileLoginView2> screen = dynamic_cast<view::MobileLoginView2*>(screens.childAt(0));
            ASSERT_TRUE(screen && screen->isLoaded());
            auto* create = screen->getButton("createAccountButton");
            screen->getTextInput("username")->setText("Ann");

            game.casino().plan().mishap({.path = path, .kind = kind, .times = -1});
            create->dispatch(display::EventType::Triggered);
            game.frames(500, 0.2);
            EXPECT_TRUE(game.get<view::PopupManager>().isModalShown()) << "the player is told";
            if (!create->isEnabled()) {
                game.signal("ReloadClientSignal").dispatch(); // presses the message's button
                game.seconds(1);
            }
            EXPECT_TRUE(create->isEnabled());
            EXPECT_EQ(screens.numChildren(), 1);

            game.casino().plan().clearMishaps();
            create->dispatch(display::EventType::Triggered);
            game.seconds(5);
            EXPECT_FALSE(game.takeHeard().empty());
            game.takeReported(); // broken answers are reported, also to the server
            game.takeFaults();
        }
    }
}

// What the device's services tell after a logout must not reach the server: it would refuse it, which disturbs the next login.
TEST(Mishaps, EndWithTheLogout)
{
    Application game;
    auto& script = game.get<device::Script>();
    script.once("push.register", Value::map({{"answer", "registered"}, {"after", 10}}));
    script.once("wall.open", Value::map({{"answer", "closed"}, {"after", 10}}));
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(3);
    game.get<service::IOfferWallService>().showChipsOfferwall({});
    game.signal("LogoutSignal").dispatch();
    game.seconds(2);
    const size_t before = game.casino().visits().size();
    game.seconds(15);
    for (size_t i = before; i < game.casino().visits().size(); ++i)
        EXPECT_NE(game.casino().visits()[i].status, 401) << game.casino().visits()[i].path;
}

// Several servers behind one address may not know each other's sessions, or not have the same version yet.
TEST(Mishaps, OfEachNewSessionCauseNoStormOfLogins)
{
    for (const Mishap::Kind kind : {Mishap::Status, Mishap::Release}) {
        SCOPED_TRACE(kind);
        Application game;
        game.watch({"InitializeLobbySignal"});
        game.casino().plan().mishap({.path = "common/playerData", .kind = kind, .times = -1, .status = 401});
        game.open();
        game.seconds(2);
        logIn(game);
        game.seconds(60);
        EXPECT_LE(game.asked("user/login"), 6);
        EXPECT_EQ(game.takeAlerts(), std::vector<std::string>{"Connection Error"});
        game.casino().plan().clearMishaps();
        game.takeHeard();
        game.press(0);
        game.seconds(5);
        EXPECT_FALSE(game.takeHeard().empty());
    }
}

TEST(Mishaps, ASessionThatEndsCostsOneLogin)
{
    Application game;
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(8);
    const int logins = game.asked("user/login"), records = game.asked("common/playerData");
    game.casino().plan().mishap({.path = "common/saveSettings", .status = 401});
    game.get<model::PlayerModel>().settings->privateProfile = true;
    game.signal("SaveSettingsSignal").dispatch();
    game.seconds(15);
    const auto& player = game.get<model::PlayerModel>();
    ASSERT_EQ(game.casino().guest(player.playerId)->settings["privateProfile"], true) << "what was chosen isn't lost";
    EXPECT_TRUE(player.settings->privateProfile);
    EXPECT_EQ(game.asked("user/login") - logins, 1);
    EXPECT_LE(game.asked("common/playerData") - records, 2) << "with the login, and after the repeated request";
}
