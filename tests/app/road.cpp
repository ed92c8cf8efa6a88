#include "accounts/MobileVersionService.h"
#include "core/ErrorManager.h"
#include "data/Json.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "doors/Accounts.h"
#include "doors/Sharing.h"
#include "games/IMasterControlProgram.h"
#include "media/Sound.h"
#include "player/PlayerModel.h"
#include "server/LoginModel.h"
#include "sharing/LinkedRequests.h"
#include "support/game/Application.h"
#include "view/PopupManager.h"

using Names = std::vector<std::string>;

namespace {

int countOf(const Names& names, std::string_view name)
{
    return int(std::ranges::count(names, name));
}

// A player in the lobby.
struct Played : Application {
    Played()
    {
        watch(
            {"ReloadClientSignal", "ReauthSuccessSignal", "ForceReturnToLobbySignal", "LoadPlayerSignal", "InitializeLobbySignal",
                "InitializeGameSignal", "AppBackgroundedSignal", "AppForegroundedSignal", "DisplayMobileLoginViewSignal"});
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        takeHeard();
    }
    void comeBackAfter(double away)
    {
        get<device::LifeCycle>().deactivate();
        frames(2);
        step(away);
        get<device::LifeCycle>().activate();
        seconds(4);
    }
};

}

TEST(Start, WaitsForTheNetworkAndGoesOnOnce)
{
    Application game;
    game.watch({"InitializeGameSignal", "InitialDataBarrier"});
    game.get<device::Script>().raise("network.lost");
    game.frames(2);
    game.open();
    game.frames(150, 0.2);
    EXPECT_EQ(game.takeAlerts(), Names{"Connection Error"}) << "one message, however often the network is looked for";
    game.press(0);
    game.seconds(1);
    EXPECT_EQ(game.takeAlerts(), Names{"Connection Error"}) << "still no network";
    EXPECT_EQ(game.takeHeard(), Names());
    EXPECT_NE(game.splashText("loadingText"), "");

    // The network comes back while the message is shown: the game starts at once, and the message's button doesn't start it
    // again.
    game.get<device::Script>().raise("network.back");
    game.frames(50, 0.2);
    EXPECT_EQ(game.takeHeard(), (Names{"InitializeGameSignal", "InitialDataBarrier"}));
    game.press(0);
    game.seconds(5);
    EXPECT_EQ(game.takeHeard(), Names());
    EXPECT_EQ(game.splashText("loadingText"), "") << "the login screen shows";
}

TEST(Start, IsTriedAgainWhenTheServerFails)
{
    Application game;
    game.watch({"ReloadClientSignal", "InitializeGameSignal", "InitialDataBarrier", "GameInteractiveSignal"});
    game.casino().plan().mishap({.path = "static_data.amf", .times = -1, .status = 500});
    game.open();
    game.frames(300, 0.2);
    EXPECT_EQ(game.takeHeard(), (Names{"InitializeGameSignal", "ReloadClientSignal"}));
    EXPECT_EQ(game.takeAlerts(), Names{"Connection Error"}) << "the splash screen hides every popup of the game";
    game.casino().plan().clearMishaps();
    game.press(0);
    game.seconds(5);
    EXPECT_EQ(game.takeHeard(), (Names{"InitializeGameSignal", "InitialDataBarrier", "GameInteractiveSignal"}));
}

TEST(Reload, LeadsBackIntoTheGame)
{
    Played game;
    const std::string player = game.get<model::LoginModel>().userId;

    game.casino().plan().mishap({.path = "common/playerData", .status = 401});
    game.get<service::IPlayerService>().updatePlayerData();
    game.seconds(6);
    Names heard = game.takeHeard();
    for (const char* once : {"ReloadClientSignal", "ReauthSuccessSignal"})
        EXPECT_EQ(countOf(heard, once), 1) << once << " after a 401";
    EXPECT_EQ(countOf(heard, "ForceReturnToLobbySignal"), 0) << "nobody is sent to the lobby";
    EXPECT_EQ(game.get<model::LoginModel>().userId, player);
    EXPECT_EQ(json::write(game.get<util::ErrorManager>().gameFields()), R"({"game_type":"MAPSLOTS","game_spec_id":0})");

    // If the server is unavailable, the client repeats the request, and then a dialog offers to reload.
    game.casino().plan().mishap({.path = "common/playerData", .times = 2, .status = 503});
    game.get<service::IPlayerService>().updatePlayerData();
    game.seconds(1);
    auto& popups = game.get<view::PopupManager>();
    EXPECT_TRUE(popups.isModalShown());
    game.keepPicture("5 unavailable");
    game.signal("ReloadClientSignal").dispatch(); // presses the message's button
    game.seconds(6);
    heard = game.takeHeard();
    for (const char* once : {"ReauthSuccessSignal", "ForceReturnToLobbySignal", "InitializeLobbySignal"})
        EXPECT_EQ(countOf(heard, once), 1) << once << " after a 503";
    EXPECT_FALSE(popups.isModalShown());
    EXPECT_EQ(game.get<model::LoginModel>().userId, player);

    // After a new release of the server, clients reload after a random delay.
    game.casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Release});
    game.get<service::IPlayerService>().updatePlayerData();
    game.frames(25, 0.2);
    EXPECT_EQ(countOf(game.takeHeard(), "ReloadClientSignal"), 0);
    EXPECT_TRUE(popups.isModalShown());
    game.keepPicture("8 new server");
    game.frames(300, 0.2);
    heard = game.takeHeard();
    for (const char* once : {"ReloadClientSignal", "ReauthSuccessSignal", "ForceReturnToLobbySignal", "InitializeLobbySignal"})
        EXPECT_EQ(countOf(heard, once), 1) << once << " after a release";
    EXPECT_FALSE(popups.isModalShown());

    // Whoever is in a game stays there. Only a restart of the server ends the game, and the player is told why.
    game.get<model::IMasterControlProgram>().travelTo("keno_game");
    game.casino().plan().mishap({.path = "common/playerData", .status = 401});
    for (const bool isRestarted : {false, true}) {
        if (isRestarted)
            game.reopenHouse();
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(6);
        EXPECT_EQ(popups.isModalShown(), isRestarted);
        EXPECT_EQ(game.get<model::IMasterControlProgram>().isCurrentStateLobby(), isRestarted);
    }
    game.keepPicture("9 back in the lobby");
}

// A phone has waited in a game while its player used a tablet. A request of the old session is still on its way.
TEST(Reload, EndsTheGameOnTheOtherDevice)
{
    Played game;
    auto& program = game.get<model::IMasterControlProgram>();
    program.travelTo("keno_game");
    game.seconds(6);
    game.casino().admit(game.guest(), "tablet");
    game.casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Slow, .seconds = 0.5});
    game.casino().plan().mishap({.path = "user/login", .kind = house::Mishap::Slow, .seconds = 1});
    auto& life = game.get<device::LifeCycle>();
    life.deactivate();
    game.step(200);
    life.activate();
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(0.8);
    EXPECT_FALSE(program.isCurrentStateLobby());
    EXPECT_FALSE(game.popups().isModalShown()) << "its button would log the player out";
    game.seconds(4);
    EXPECT_TRUE(program.isCurrentStateLobby());
}

// A second login begins while the first one's token is still due. On a slow line they meet.
TEST(Reload, MaySoonFollowAnother)
{
    Played game;
    game.casino().plan().mishap({.path = "user/login", .kind = house::Mishap::Slow, .times = -1, .seconds = 0.85});
    for (int i = 0; i < 2; ++i) {
        game.signal("ReloadClientSignal").dispatch();
        game.seconds(1.2);
    }
    game.seconds(5);
    EXPECT_EQ(countOf(game.takeHeard(), "ReauthSuccessSignal"), 2);
}

// Reload before the login returns to the login screen.
TEST(Reload, FreesTheLoginScreenToo)
{
    Application game;
    game.open();
    game.seconds(2);
    game.casino().plan().mishap({.path = "mobileversion", .kind = house::Mishap::Release});
    game.get<service::MobileVersionService>().getMobileVersion();
    game.seconds(1);
    auto& popups = game.get<view::PopupManager>();
    EXPECT_TRUE(popups.isModalShown()) << "a new server";
    game.frames(300, 0.2);
    EXPECT_FALSE(popups.isModalShown());
    logIn(game);
    EXPECT_FALSE(game.get<model::LoginModel>().userId.empty());
}

// Login attempts fail while the network is away, until it returns or the game gives up.
TEST(Reload, FollowsAnOutage)
{
    for (const double away : {3., 12., 30., 90.}) {
        SCOPED_TRACE(away);
        Played game;
        game.get<device::Script>().raise("network.lost");
        game.get<service::IPlayerService>().updatePlayerData();
        game.frames(int(away * 5), 0.2);
        EXPECT_EQ(countOf(game.takeHeard(), "ReloadClientSignal"), 1);
        game.get<device::Script>().raise("network.back");
        game.frames(50, 0.2);
        EXPECT_EQ(countOf(game.takeHeard(), "InitializeLobbySignal"), away > 20) << "only if the game had given up";
        game.press(0); // the message is still up
        game.seconds(5);
        EXPECT_EQ(countOf(game.takeHeard(), "ReauthSuccessSignal"), 0);
    }
}

TEST(Background, IsLeftWithFreshData)
{
    Played game;
    auto& mixer = game.get<media::Mixer>();
    mixer.setMasterVolume(0.5);
    game.get<device::LifeCycle>().deactivate();
    EXPECT_EQ(mixer.masterVolume(), 0);
    game.get<device::LifeCycle>().activate();
    EXPECT_EQ(mixer.masterVolume(), 0.5);
    game.seconds(4);
    game.takeHeard();

    const struct {
        double away;
        int reloads, logins;
    } cases[] = {{119, 0, 0}, {121, 1, 1}, {241, 1, 1}, {121, 1, 1}}; // the player only looks in for some seconds each time
    for (const auto& [away, reloads, logins] : cases) {
        game.comeBackAfter(away);
        const Names heard = game.takeHeard();
        EXPECT_EQ(countOf(heard, "AppBackgroundedSignal"), 1) << away;
        EXPECT_EQ(countOf(heard, "AppForegroundedSignal"), 1) << away;
        EXPECT_GE(countOf(heard, "LoadPlayerSignal"), 1) << away;
        EXPECT_EQ(countOf(heard, "ReloadClientSignal"), reloads) << away;
        EXPECT_EQ(countOf(heard, "ReauthSuccessSignal"), logins) << away;
        EXPECT_EQ(countOf(heard, "ForceReturnToLobbySignal"), 0) << away;
        EXPECT_FALSE(game.get<view::PopupManager>().isModalShown()) << "no error after " << away;
    }

    // An open dialog stays, but the next day comes with a new lobby.
    constexpr double day = 86'400;
    for (const double away : {200., day}) {
        game.popups().open("LocaleSelectionDialogView", {.once = true});
        game.comeBackAfter(away);
        EXPECT_EQ(game.popups().isOpen("LocaleSelectionDialogView"), away < day);
        EXPECT_EQ(countOf(game.takeHeard(), "ForceReturnToLobbySignal"), away == day);
    }
}

// After a long pause before the login, the login screen still works.
TEST(Background, LeavesTheLoginScreenUsable)
{
    Application game;
    game.open();
    game.seconds(2);
    game.get<device::LifeCycle>().deactivate();
    game.frames(2);
    game.step(300);
    game.get<device::LifeCycle>().activate();
    game.seconds(2);
    logIn(game);
    EXPECT_FALSE(game.get<model::LoginModel>().userId.empty());
}

TEST(Links, OpenNoMoreThanTheyMay)
{
    TestHome device;
    Application game(&device);
    auto& life = game.get<device::LifeCycle>();
    game.open();
    auto claims = [&, seen = size_t(0)]() mutable { // link requests that have reached the server
        Names paths;
        for (; seen < game.casino().visits().size(); ++seen) {
            if (const std::string& path = game.casino().visits()[seen].path; path.starts_with("async/"))
                paths.push_back(path);
        }
        return paths;
    };
    auto follow = [&](const char* link, double seconds) {
        life.invoke({"openUrl", {link}});
        game.frames(int(seconds * 5), 0.2);
        return claims();
    };
    auto value = [&](const char* name) { return *game.injector.find<std::string>(name); };

    follow("vesperoll://open?al_applink_data=%7B%22a%22%3A1%7D&sig=x%3D&handoff_ticket=t1&cp_campaign=c1&sig=s2=9", 1);
    EXPECT_EQ(value("appLinkData"), R"({"a":1})");
    EXPECT_EQ(value("appLinkSignature"), "s2");
    EXPECT_EQ(value("handoffTicket"), "t1") << "nobody has played here";
    EXPECT_EQ(value("crossPromoCampaign"), "c1");

    EXPECT_EQ(follow("https://social.example/feed/12-a?k=v&l=w", 12), Names{}) << "waits for the player";
    logIn(game);
    EXPECT_EQ(value("handoffTicket"), "") << "good for one login";
    game.get<model::PlayerModel>().facebookId = "700100";
    game.frames(30, 0.2);
    EXPECT_EQ(claims(), Names{"async/feed/12-a"});
    follow("vesperoll://open?handoff_ticket=t2", 1);
    EXPECT_EQ(value("handoffTicket"), "") << "somebody plays here";

    EXPECT_EQ(follow("vesperoll://open#target_url=https%3A%2F%2Fapps.example%2F%3Frequest_ids%3D5%2C6%26viral%3Dv9", 6), Names{});
    const auto& requests = game.get<service::LinkedRequests>();
    EXPECT_EQ(requests.ids, (Names{"5", "6"}));
    EXPECT_EQ(requests.viralId, "v9");
    for (const char* bad : {"https://x.example/feed/../user/logout", "https://x.example/feed//x", "https://x.example/feed/1#f",
             "https://x.example/feed/1?a=b&/../c=d", "https://x.example/feed/%2e%2e"})
        EXPECT_EQ(follow(bad, 6), Names{}) << bad;
}
