#pragma once
#include "accounts/IQLVService.h"
#include "accounts/SessionService.h"

namespace dataModel {
struct CreateUserResponse;
}
namespace device {
class NativeLog;
struct DeviceInfo;
}
namespace model {
class IEncryptedStorage;
}

namespace service {

// The game's own accounts. What the next login needs lies in the encrypted store.
class ZAZService : public SessionService, public IQLVService {
public:
    void requestCreationToken() override;
    void requestLoginToken() override;
    void createUserAccount(const std::string& createToken, const std::string& name, const std::string& email,
        const std::string& password, bool emailOptIn) override;
    void verifyCode(const std::string& kesId, const std::string& code) override;
    void resendVerifyCode(const std::string& kesId) override;
    void forgotPassword(const std::string& email) override;
    void setIdentity(const std::string& firstName, const std::string& pictureUrl) override;
    void loginStatus() override;
    void login(const std::string& email = {}, const std::string& password = {}) override;
    bool hasKesId() const override;
    void clearStoredLogin() override;

    // Asks whether the account that is stored here is active, and logs it in. Whatever the player does meanwhile goes first.
    void loginWhenActive();
    // In a second, because the server may still be busy with the login. Each token is good for one login.
    void renewLoginToken();

protected:
    void onHttpStatus(int status) override;
    void onLoadError(const net::HttpAnswer&) override;

private:
    void creationTokenArrived(const Value& answer);
    void loginTokenArrived(const Value& answer);
    void created(const Value& answer);
    void identitySet();
    void statusArrived(const Value& answer);
    void loggedIn(const Value& answer);
    void loginRefused();
    void loginFailed();
    void keepAccount(const std::string& kesId);
    void replaceAttempt();
    void stopWaiting();
    void forgetAttempt();

    Inject<model::IEncryptedStorage> _store;
    Inject<device::DeviceInfo> _device;
    Inject<device::NativeLog> _nativeLog;
    InjectOptional<std::vector<std::string>> _games{"availableGames"};
    Inject<BaseSignal> _creationToken{"CreationTokenResponse"}, _loginToken{"LoginTokenResponse"},
        _accountActive{"ZAZAccountActiveSignal"}, _loginSuccess{"ZAZLoginSuccessSignal"}, _loginFailed{"ZAZLoginFailedSignal"},
        _noLogin{"ZAZNoLoginKesIdSignal"}, _displayLogin{"DisplayMobileLoginViewSignal"};

    // Of the account that is being made, until its login has been answered.
    std::string _email, _name;
    bool _hasPassword = false;
    bool _usesStoredToken = false; // the login that is under way
    Scope _untilActive; // the one login that waits for its account
    Call _storedLogin, _tokenRequest;
};

}
