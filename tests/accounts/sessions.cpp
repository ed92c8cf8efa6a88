#include "accounts/IQLVService.h"
#include "accounts/MobileLoginView2.h"
#include "accounts/Reauthorization.h"
#include "device/Script.h"
#include "server/IsInteractive.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "support/game/Shown.h"

TEST(Sessions, AreRenewedOneAtATime)
{
    Shown game;
    const DrawingPause pause = game.loop.pauseDrawing();
    game.start();
    auto& accounts = game.get<service::IQLVService>();
    logIn(game, "Marina");
    ASSERT_EQ(game.get<model::LoginModel>().sn(), "guest");
    auto logins = [&] {
        return std::ranges::count_if(game.casino.visits(), [](const house::Visit& visit) { return visit.path == "user/login"; });
    };
    const auto before = logins();
    game.count("ReauthSuccessSignal");
    for (int i = 0; i < 3; ++i) {
        game.get<service::ServiceHub>().stopAllServices();
        game.get<service::Reauthorization>().begin();
    }
    game.seconds(3);
    EXPECT_EQ(logins() - before, 1);
    EXPECT_EQ(game.count("ReauthSuccessSignal"), 1);

    // A stored token that the server no longer accepts doesn't prevent the renewal.
    const std::string marina = game.get<model::LoginModel>().userId;
    for (auto& [device, token] : game.casino.guest(marina)->access.tokens)
        token = "another";
    game.get<service::Reauthorization>().begin();
    game.seconds(3);
    EXPECT_EQ(game.count("ReauthSuccessSignal"), 2);

    // If the server refuses, the player can try again. A second refusal leads to the login screen.
    auto& script = game.get<device::Script>();
    auto alerts = [&] { return std::ranges::count(script.journal(), "alert", &device::Script::Entry::act); };
    game.casino.plan().mishap({.path = "user/login", .kind = house::Mishap::Fail, .times = -1});
    game.get<service::Reauthorization>().begin();
    game.seconds(1);
    ASSERT_EQ(alerts(), 1);
    EXPECT_FALSE(game.find<view::MobileLoginView2>());
    script.once("alert", Value::map({{"answer", 0}}));
    game.seconds(1);
    EXPECT_TRUE(game.find<view::MobileLoginView2>());
    EXPECT_EQ(game.get<model::LoginModel>().userId, "");
    game.seconds(70);
    EXPECT_EQ(alerts(), 1);
    EXPECT_EQ(game.count("ReauthSuccessSignal"), 2);

    // The same if the device has stored no login.
    game.casino.plan().clearMishaps();
    game.tap(game.find<view::MobileLoginView2>()->getControl("guestLoginButton"));
    game.seconds(5);
    ASSERT_EQ(game.get<model::LoginModel>().userId, marina);
    accounts.clearStoredLogin();
    game.get<service::Reauthorization>().begin();
    game.seconds(1);
    EXPECT_TRUE(game.find<view::MobileLoginView2>());
}

// Behind the loading screen, a login that was given up begins again until the server is back.
TEST(Sessions, GoOnAsSoonAsTheServerIsBack)
{
    Shown game;
    const DrawingPause pause = game.loop.pauseDrawing();
    game.start();
    logIn(game, "Marina");
    game.count("ReauthSuccessSignal");
    auto& sessions = game.get<service::Reauthorization>();
    game.injector.get<BaseSignal>("ReloadClientSignal").add(game.scope.bind([&] { sessions.begin(); }));
    auto alerts = [&] { return std::ranges::count(game.get<device::Script>().journal(), "alert", &device::Script::Entry::act); };
    auto& panels = game.get<device::Panels>();
    game.get<device::Script>().askPlayer(&panels);
    game.get<model::IsInteractive>().loading = true;
    game.casino.plan().mishap({.path = "user/login", .times = -1});
    game.get<service::ServiceHub>().stopAllServices();
    sessions.begin();
    game.seconds(30);
    game.casino.plan().clearMishaps();
    game.seconds(3);
    EXPECT_EQ(game.count("ReauthSuccessSignal"), 1);
    EXPECT_EQ(alerts(), 0);

    game.casino.plan().mishap({.path = "user/login", .times = -1});
    sessions.begin();
    game.seconds(59);
    EXPECT_EQ(alerts(), 0);
    game.seconds(2);
    EXPECT_EQ(alerts(), 1) << "nobody waits longer without a word";
    EXPECT_TRUE(panels.shown());
    game.casino.plan().clearMishaps();
    sessions.begin(); // as when the player comes back from another app
    game.seconds(3);
    EXPECT_FALSE(panels.shown()) << "the line is back, so its message goes";
}
