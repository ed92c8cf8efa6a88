#include "app/AppConfig.h"
#include "core/ErrorManager.h"
#include "data/Json.h"
#include "device/LifeCycle.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "sounds/SoundManager.h"
#include "support/game/Application.h"

using Names = std::vector<std::string>;

TEST(Start, LeadsFromTheSplashScreenToTheLoginAndTheLobby)
{
    Application game;
    game.watch({"InitializeGameAssetsSignal", "InitializeGameSignal", "StartupDataLoadedSignal", "GameSpecsLoadedSignal",
        "InitialDataBarrier", "fb_login_fail", "ZAZNoLoginKesIdSignal", "DisplayMobileLoginViewSignal", "GameInteractiveSignal",
        "LoginSuccessSignal", "LoginProcessedSignal", "AppLinkProcessedSignal", "LoadPlayerSignal", "PlayerDataLoadedSignal",
        "InitializeLobbySignal", "DisplayLobbySignal"});
    game.open();
    EXPECT_EQ(game.splashText("loadingText"), "Loading... 11% completed") << "the splash screen and the GPU are there";
    EXPECT_EQ(game.splashText("barrierText"), "Signal barrier init");
    game.keepPicture("1 first picture");

    for (int i = 0; i < 20 && game.splashText("barrierText").find("initialDataBarrier") == std::string::npos; ++i)
        game.frames(1);
    EXPECT_NE(game.splashText("barrierText").find("GameSpecsLoadedSignal"), std::string::npos) << "what it still waits for";
    game.keepPicture("2 loading");
    game.seconds(2);
    EXPECT_EQ(game.takeHeard(),
        (Names{"InitializeGameAssetsSignal", "InitializeGameSignal", "StartupDataLoadedSignal", "GameSpecsLoadedSignal",
            "InitialDataBarrier", "fb_login_fail", "ZAZNoLoginKesIdSignal", "GameInteractiveSignal"}));
    EXPECT_EQ(game.splashText("loadingText"), "") << "the login screen shows";
    game.keepPicture("3 login");

    logIn(game);
    EXPECT_FALSE(game.get<model::LoginModel>().userId.empty());
    EXPECT_EQ(game.takeHeard(),
        (Names{"LoginSuccessSignal", "LoginProcessedSignal", "AppLinkProcessedSignal", "LoadPlayerSignal",
            "PlayerDataLoadedSignal", "InitializeLobbySignal", "DisplayLobbySignal", "GameInteractiveSignal"}));
    game.keepPicture("4 lobby");
}

// The window is minimised at once, and opened again minutes later.
TEST(Start, GoesOnWhileNobodyLooks)
{
    for (const int frames : {1, 3, 10}) {
        Application game;
        game.open();
        game.frames(frames);
        game.get<device::LifeCycle>().deactivate();
        game.frames(800, 0.25);
        game.get<device::LifeCycle>().activate();
        game.seconds(5);
        EXPECT_EQ(game.takeAlerts(), std::vector<std::string>()) << frames;
        EXPECT_EQ(game.splashText("loadingText"), "") << "the login screen shows";
    }
}

TEST(Start, SpeaksThePlayersLanguageFromTheFirstPictureOn)
{
    Application game(nullptr, TestGame::InProcess, {.locale = "de"});
    game.open();
    EXPECT_EQ(game.splashText("loadingText"), "Es lädt ... 11 %");
}

TEST(Start, SaysWhatThereIsInsteadOfAWrongWish)
{
    const std::pair<device::StartOptions, std::string> wrong[]
        = {{{.games = {"keno", "slot"}},
               "There is no game \"slot\". There are map:4001, slots, blackjack, videopoker, poker, bingo, keno."},
            {{.locale = "xx"},
                "There is no language \"xx\". There are ar, da, de, el, en, es, fr, it, ja, ko, nl, nn, pt_BR, ru, sv, "
                "tr, zh_CN, zh_TW."}};
    for (const auto& [options, answer] : wrong) {
        Application game(nullptr, TestGame::InProcess, options);
        try {
            game.open();
            ADD_FAILURE() << answer;
        } catch (const std::invalid_argument& error) {
            EXPECT_EQ(error.what(), answer);
        }
    }
    for (const char* locale : {"pt", "no_NO", "zh-HK", "en-GB"})
        EXPECT_NO_THROW(Application(nullptr, TestGame::InProcess, {.locale = locale}).open()) << locale;
}

// Who has muted the game hears no clicks at the next login.
TEST(Start, StaysMuted)
{
    Application game;
    game.injector.bind<model::IEncryptedStorage, model::EncryptedStorage>();
    game.get<model::IEncryptedStorage>().setInt(model::LocalStorage::MUTED_KEY, 1);
    game.open();
    game.seconds(2);
    const auto& sounds = game.get<sounds::SoundManager>();
    EXPECT_TRUE(sounds.isSoundMute());
    logIn(game);
    EXPECT_FALSE(sounds.isSoundMute()) << "another player wants to hear something";
}

// Developers can choose another server; for other players the setting is ignored.
TEST(Start, KnowsItsServer)
{
    const struct {
        const char *chosen, *environment, *server;
    } cases[] = {{"", "PROD", "https://vsr.vesperoll.example/"}, {"STAGING", "STAGING", "https://vsrstaging.vesperoll.example/"},
        {"https://else.example/", "PROD", "https://vsr.vesperoll.example/"}};
    for (const auto& [chosen, environment, server] : cases) {
        Application game;
        game.injector.bind<model::IEncryptedStorage, model::EncryptedStorage>();
        game.get<model::IEncryptedStorage>().setString(model::LocalStorage::SERVER_KEY, chosen);
        game.open();
        game.frames(5);
        EXPECT_EQ(game.get<std::string>("SERVER_ENV"), environment);
        EXPECT_EQ(game.get<std::string>("serverUrl"), server);
        EXPECT_EQ(game.get<util::ErrorManager>().reportURL, std::string(server) + "common/reportError");
    }
}

TEST(Configuration, GivesEachStoreItsOwn)
{
    Injector injector;
    app::readAppConfig(injector, json::read(R"({"common": {"page": "all", "games": ["map:1", "slots"], "limit": 5, "isNew": true},
        "amazon": {"page": "a"}, "ios": {"page": "i"}})"),
        app::PLATFORM_AMAZON);
    EXPECT_EQ(injector.get<std::string>("page"), "a");
    EXPECT_EQ(injector.get<Names>("games"), (Names{"map:1", "slots"}));
    EXPECT_EQ(injector.get<double>("limit"), 5);
    EXPECT_TRUE(injector.get<bool>("isNew"));
    app::readAppConfig(injector, json::read(R"({"common": {"page": "all"}})"), app::PLATFORM_IOS);
    EXPECT_EQ(injector.get<std::string>("page"), "all");
}
