#include "app/Application.h"
#include "model/LoginModel.h"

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

    game.logInAsGuest();
    EXPECT_FALSE(game.get<model::LoginModel>().userId.empty());
    EXPECT_EQ(game.takeHeard(),
        (Names{"LoginSuccessSignal", "LoginProcessedSignal", "AppLinkProcessedSignal", "LoadPlayerSignal",
            "PlayerDataLoadedSignal", "InitializeLobbySignal", "DisplayLobbySignal", "GameInteractiveSignal"}));
    game.keepPicture("4 lobby");
}
