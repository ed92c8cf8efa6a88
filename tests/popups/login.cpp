#include "Shown.h"
#include "mediator/MobileLoginViewMediator2.h"
#include "model/EncryptedStorage.h"
#include "model/PlayerModel.h"
#include "service/GameSpecService.h"
#include "service/IQLVService.h"
#include "ui/controls/ZAZButton.h"
#include "view/Forward.h"

namespace {

struct Accounts : service::IQLVService {
    void requestCreationToken() override { asked.push_back("token"); }
    void requestLoginToken() override { }
    void createUserAccount(const std::string& token, const std::string& name, const std::string& email,
        const std::string& password, bool emailOptIn) override
    {
        asked.push_back("create " + token + " " + name + " " + email + " " + password + (emailOptIn ? " news" : ""));
    }
    void verifyCode(const std::string&, const std::string&) override { }
    void resendVerifyCode(const std::string&) override { }
    void forgotPassword(const std::string& email) override { asked.push_back("forgot " + email); }
    void setIdentity(const std::string&, const std::string&) override { }
    void loginStatus() override { }
    void login(const std::string& email, const std::string& password) override
    {
        asked.push_back("login " + email + " " + password);
    }
    bool hasKesId() const override { return false; }
    void clearStoredLogin() override { asked.push_back("clear"); }

    std::vector<std::string> asked;
};

struct LoginScreen : Shown {
    LoginScreen()
    {
        injector.share<service::IQLVService>(accounts);
        injector.bind<model::IEncryptedStorage, model::EncryptedStorage>();
        injector.singleton<BaseSignal>("UpdateFriendsStatusSignal");
        injector.singleton<BaseSignal>("SaveSettingsSignal");
        injector.singleton<model::PlayerModel>();
        view::installLogin(*this);
        get<service::GameSpecService>().loadStartupData();
        frames(10);
        get<service::GameSpecService>().loadGameSpecs();
        frames(10);
        screen = make<view::MobileLoginView2>();
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, screen);
        seconds(1);
    }
    Accounts accounts;
    Ref<view::MobileLoginView2> screen;
};

}

TEST(LoginScreen, LetsPlayersIn)
{
    LoginScreen game;
    ASSERT_TRUE(game.screen->isLoaded());
    game.keepPicture("login-main");
    game.tap(game.screen->getControl("mainCreateAccountButton"));
    game.seconds(2);
    game.keepPicture("login-help");
}
