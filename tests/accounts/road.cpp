#include "WayIn.h"
#include "accounts/ILoginService.h"
#include "accounts/IQLVService.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "desktop/StandIns.h"
#include "device/Clipboard.h"
#include "device/Panels.h"
#include "device/Script.h"
#include "doors/SocialNetwork.h"
#include "server/BaseService.h"
#include "server/EncryptedStorage.h"
#include "server/ServiceHub.h"

using model::LocalStorage;

namespace {

using Paths = std::vector<std::string>;

// The paths of requests about the player.
Paths pathsOf(const std::vector<std::string>& requests)
{
    Paths paths;
    for (const std::string& each : requests) {
        const std::string path = each.substr(0, each.find(' '));
        if (path.starts_with("user/") || (path.starts_with("common/") && path != "common/stats"))
            paths.push_back(path);
    }
    return paths;
}

}

TEST(TheWayIn, AGuestPlaysAndIsStillThereAfterARestart)
{
    TestHome device;
    std::string guest;
    {
        WayIn game(&device);
        game.start();
        EXPECT_EQ(game.count("ZAZNoLoginKesIdSignal"), 1) << "nobody has played here: the login screen's turn";
        logIn(game);

        auto& player = game.player();
        guest = player.playerId;
        EXPECT_FALSE(guest.empty());
        EXPECT_EQ(game.get<model::LoginModel>().userId, guest);
        EXPECT_EQ(game.get<model::LoginModel>().sn(), "guest");
        ASSERT_TRUE(player.identity());
        EXPECT_TRUE(player.identity()->isLoggedInAsGuest());
        EXPECT_EQ(player.chips, 20'000);
        EXPECT_EQ(player.zolts, 50);
        EXPECT_EQ(player.level(), 1);
        EXPECT_EQ(player.getCurrencyAmount("CHIPS"), 20'000);
        ASSERT_TRUE(player.settings);
        EXPECT_EQ(player.settings->soundVolume, 0.6);

        EXPECT_EQ(game.count("LoginSuccessSignal"), 1);
        EXPECT_EQ(game.count("PlayerDataLoadedSignal"), 1);
        EXPECT_EQ(game.count("PlayerModel_playerInfoChangedSignal"), 1) << "with the identity";
        EXPECT_EQ(game.count("PlayerModel_onChipsChangedSignal"), 1);
        EXPECT_EQ(game.count("PlayerModel_onXPChangedSignal"), 0) << "there is none yet";
        EXPECT_EQ(pathsOf(game.takeRequests()),
            (Paths{"user/requestcreate", "user/create", "user/login", "common/playerData", "user/requestotl"}));
    }
    WayIn game(&device);
    game.start();
    game.signal("fb_login_fail").dispatch(); // a second failure: the game must not log in twice with one token
    game.seconds(5);
    EXPECT_EQ(game.player().playerId, guest);
    EXPECT_EQ(game.count("PlayerDataLoadedSignal"), 1);
    EXPECT_EQ(game.count("DisplayMobileLoginViewSignal") + game.count("ZAZNoLoginKesIdSignal"), 0);
    const auto requests = game.takeRequests();
    EXPECT_EQ(pathsOf(requests), (Paths{"user/status", "user/status", "user/login", "common/playerData", "user/requestotl"}));
    game.signal("fb_login_fail").dispatch(); // arrives late
    game.seconds(3);
    EXPECT_EQ(pathsOf(game.takeRequests()), Paths{});
}

// Otherwise the first lobby would offer the wheel of the day too early, or not at all.
TEST(TheWayIn, TheServersTimeIsKnownFromTheLoginOn)
{
    WayIn game;
    game.start();
    game.startsAt.milliseconds -= 2 * 86'400'000.; // the clock of this device is slow
    double known = 0;
    Scope scope;
    game.signal("LoginSuccessSignal").addOnce(scope.bind([&] {
        known = game.get<processes::ProcessManager>().serverNow().milliseconds;
    }));
    logIn(game);
    EXPECT_NEAR(known, game.casino().now(), 5000);
}

TEST(TheWayIn, AccountsWithAPasswordAreOpenOnEveryDevice)
{
    WayIn game;
    game.start();
    logIn(game, "Ada Lee", "Ada@X.org", "secret");
    const std::string ada = game.player().playerId;
    EXPECT_EQ(game.player().name(), "Ada Lee");
    EXPECT_EQ(game.get<model::IEncryptedStorage>().textOf(LocalStorage::EMAIL_KEY), "ada@x.org");
    EXPECT_FALSE(game.get<model::IEncryptedStorage>().hasKey(LocalStorage::GUEST_NAME_KEY));

    game.logOut();
    game.player().chips.set(1); // as left by the last game
    game.takeRequests();
    logIn(game);
    EXPECT_NE(game.player().playerId, ada);
    EXPECT_EQ(game.player().firstName(), "Guest");
    EXPECT_EQ(game.player().chips, 20'000);

    game.logOut();
    auto& accounts = game.get<service::IQLVService>();
    game.signal("ZAZAccountActiveSignal").dispatch();
    accounts.login("ADA@x.org", "wrong");
    game.seconds(1);
    EXPECT_EQ(game.count("ZAZLoginFailedSignal"), 1);
    EXPECT_TRUE(game.player().playerId.empty());
    accounts.login("ADA@x.org", "secret");
    game.seconds(3);
    EXPECT_EQ(game.player().playerId, ada);
    EXPECT_EQ(game.player().name(), "Ada Lee");
}

// The old password stays valid until the new one is used: anybody can ask for one.
TEST(TheWayIn, WhoForgetsThePasswordFindsANewOneInTheMailbox)
{
    WayIn game;
    game.start();
    logIn(game, "Ada Lee", "ada@x.org", "secret");
    const std::string ada = game.player().playerId;
    game.logOut();
    device::openMailbox(game.injector);
    auto& accounts = game.get<service::IQLVService>();
    accounts.forgotPassword("Ada@x.org");
    game.seconds(6);
    ASSERT_TRUE(game.get<device::Panels>().shown());
    game.get<device::Panels>().press(0); // copies it
    game.seconds(0.1);
    const std::string password = game.get<device::Clipboard>().text();
    const std::pair<std::string, bool> cases[] = {{"secret", true}, {password, true}, {"secret", false}, {password, true}};
    for (const auto& [typed, isValid] : cases) {
        accounts.login("ada@x.org", typed);
        game.seconds(3);
        EXPECT_EQ(game.player().playerId, isValid ? ada : "") << typed;
        game.logOut();
    }
}

TEST(TheWayIn, FriendsOfTheNetworkComeWithTheirRecord)
{
    TestHome device;
    std::string id;
    {
        WayIn game(&device);
        game.start();
        EXPECT_EQ(game.count("ZAZNoLoginKesIdSignal"), 1);
        game.get<device::Script>().once("social.login", Value::map({{"answer", "canceled"}}));
        game.get<service::IFacebookService>().login();
        game.seconds(1);
        EXPECT_EQ(game.count("LoginSuccessSignal"), 0);

        game.casino().plan().read(json::read(R"({"mishaps": [{"path": "user/login", "kind": "HangUp"}]})"));
        game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"choice", 0}}));
        game.get<service::IFacebookService>().login();
        game.seconds(1);
        EXPECT_EQ(game.count("LoginSuccessSignal"), 0);
        game.seconds(2);
        EXPECT_EQ(game.count("LoginSuccessSignal"), 1) << "asked once more";
        EXPECT_EQ(game.get<model::LoginModel>().sn(), "facebook");
        EXPECT_EQ(game.player().identity()->network, "FACEBOOK");
        EXPECT_EQ(game.player().facebookId, game.player().identity()->networkUserId);
        EXPECT_EQ(game.count("LoadPlayerSignal"), 1);
        EXPECT_EQ(pathsOf(game.takeRequests()), (Paths{"user/login", "user/login"}))
            << "the login has brought all there is to know";
        id = game.player().facebookId;
    }
    // The network still knows the player, and its login ends before the specs are loaded.
    WayIn game(&device);
    game.get<service::IFacebookService>();
    game.seconds(0.5);
    game.start();
    game.seconds(3);
    EXPECT_EQ(game.player().facebookId, id);
    EXPECT_EQ(game.count("LoginSuccessSignal"), 1);
    EXPECT_EQ(game.count("ZAZNoLoginKesIdSignal"), 0);

    // Much later the player comes back through a link. All services start again when the login has been renewed.
    auto& services = game.get<service::ServiceHub>();
    services.stopAllServices();
    dynamic_cast<service::BaseService&>(game.get<service::ILoginService>()).start();
    game.injector.value(R"({"target_url": "https://vesperoll.example"})", "appLinkData");
    game.injector.value("signature", "appLinkSignature");
    Scope scope;
    game.signal("LoginSuccessSignal").addOnce(scope.bind([&] { services.startAllServices(); }));
    game.signal("MobileFBLoginCommandSignal").dispatch();
    game.seconds(2);
    EXPECT_EQ(game.asked("common/appLink"), 1);
}

TEST(TheWayIn, ADeviceThatTheServerDoesNotKnowStartsAtTheLoginScreen)
{
    WayIn game;
    game.get<model::IEncryptedStorage>().setString(LocalStorage::KES_ID_KEY, "0815x");
    game.start();
    game.seconds(3);
    EXPECT_EQ(game.count("DisplayMobileLoginViewSignal"), 1);
    logIn(game);
    EXPECT_EQ(game.count("PlayerDataLoadedSignal"), 1);
    EXPECT_EQ(pathsOf(game.takeRequests()),
        (Paths{"user/status", "user/requestcreate", "user/create", "user/login", "common/playerData", "user/requestotl"}))
        << "one login, not two";
}

TEST(TheWayIn, AnAccountThatIsVerifiedLaterGetsANewTokenWithoutAnotherLogin)
{
    for (const bool isBefore : {true, false}) {
        WayIn game;
        game.start();
        if (isBefore)
            game.signal("ZAZAccountVerifiedSignal").dispatch();
        logIn(game);
        game.seconds(3);
        EXPECT_EQ(pathsOf(game.takeRequests()),
            (Paths{"user/requestcreate", "user/create", "user/login", "common/playerData", "user/requestotl"}));
        game.signal("ZAZAccountVerifiedSignal").dispatch();
        game.seconds(3);
        EXPECT_EQ(pathsOf(game.takeRequests()), isBefore ? Paths{} : Paths{"user/requestotl"});
    }
}
