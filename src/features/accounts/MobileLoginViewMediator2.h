#pragma once
#include "accounts/MobileLoginView2.h"
#include "display/Bitmap.h"
#include "doors/ActivityIndicatorSignal.h"
#include "records/MessagePopupContent.h"
#include "view/BaseViewMediator.h"

namespace dataModel::spec {
struct GameSettings;
}
namespace device {
class Pictures;
}
namespace model {
class ConsoleModel;
class IEncryptedStorage;
class IGameSpecs;
class LoginModel;
}
namespace processes {
class ElapsedTimer;
}
namespace service {
class IFacebookService;
class IProfilePicUpload;
class IQLVService;
class ServiceHub;
}
namespace view {
class BaseHelpView;
class ImageEditorView;
}

namespace mediator {

// The player's input for a new account. With only a name, the account is bound to this device.
struct AccountForm {
    static constexpr size_t PASSWORD_MIN_LENGTH = 6, PASSWORD_MAX_LENGTH = 1000;
    std::string name, email, password;
    const char* complaint() const; // key of an error text in the bundle "UI"; null: the input is valid
};

class MobileLoginViewMediator2 : public ViewMediatorOf<view::MobileLoginView2> {
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void begin();
    void leave();
    void close() { view().removeFromParent(true); }

    // Pages
    void turnPage(const char* animation, Callback<> arrived = {});
    void showCreateAccount(const char* animation);
    void showTutorial();
    void hideTutorial();

    // New account
    AccountForm form() const;
    void createAccount();
    void playAsGuest();
    void requestAccount(const AccountForm&, bool optsIn);
    void emailChanged();
    void optInPressed();
    void showAccountChips();

    // Other logins
    void loginExisting();
    void forgotPassword();
    void loginWithNetwork();
    void dropNetwork();
    void networkLoggedIn();
    void loginSucceeded();
    void loginFailed();

    // Picture
    void choosePicture();
    void openLibrary();
    void openCamera();
    void pictureChosen(const std::string& status, const Bytes& file);
    void pictureEdited(const display::Bitmap&);

    void fillIn();
    void setBusy(bool);
    void alert(const char* message, const char* title = "generic_alert");
    std::string textOf(const char* input) const;
    void setBonus(const char* label, double chips);

    Ref<view::BaseHelpView> _helpView;
    Weak<view::ImageEditorView> _editor;
    std::optional<display::Bitmap> _picture; // uploaded after the login
    bool _hasPicture = false; // adds the bonus for a picture; stays true after the upload

    Inject<service::IQLVService> _accounts;
    InjectOptional<service::IFacebookService> _network;
    InjectOptional<service::IProfilePicUpload> _upload;
    Inject<service::ServiceHub> _services;
    Inject<model::IEncryptedStorage> _store;
    Inject<device::Pictures> _pictures;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::ConsoleModel> _console;
    InjectOptional<processes::ElapsedTimer> _loadTimer{"loadTimer"};
    bool _isBusy = false;
    Call _closing;
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;

    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _creationToken{"CreationTokenResponse"}, _accountActive{"ZAZAccountActiveSignal"},
        _loginSuccess{"ZAZLoginSuccessSignal"}, _loginFailed{"ZAZLoginFailedSignal"}, _networkLogin{"MobileFBLoginCommandSignal"},
        _networkSuccess{"fb_login_success"}, _networkFail{"fb_login_fail"}, _networkRefused{"LoginFailedSignal"},
        _hideLogin{"HideLoginSignal"}, _showLogin{"DisplayMobileLoginViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"};
};

}
