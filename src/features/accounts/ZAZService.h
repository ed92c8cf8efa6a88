#pragma once
#include "accounts/IQLVService.h"
#include "accounts/SessionService.h"

namespace dataModel {
struct CreateUserResponse;
}
namespace device {
struct DeviceInfo;
}
namespace model {
class IEncryptedStorage;
}
namespace signals {
struct NativeLogSignal;
}

namespace service {

// Accounts of the game itself. The data for the next login are kept in the encrypted storage.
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

    // Logs in the stored account if the server says that it is active. A login that the player starts meanwhile replaces it.
    void loginWhenActive();
    // Requests a new token, because each one is valid for a single login. Waits a second, because the server may still be busy
    // with the login.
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
    Inject<signals::NativeLogSignal> _nativeLog;
    Inject<BaseSignal> _creationToken{"CreationTokenResponse"}, _loginToken{"LoginTokenResponse"},
        _accountActive{"ZAZAccountActiveSignal"}, _loginSuccess{"ZAZLoginSuccessSignal"}, _loginFailed{"ZAZLoginFailedSignal"},
        _noLogin{"ZAZNoLoginKesIdSignal"}, _displayLogin{"DisplayMobileLoginViewSignal"};

    // The account that is being created, until its login was answered
    std::string _email, _name;
    bool _hasPassword = false;
    std::string _sentToken; // the stored token that the running login uses
    Scope _untilActive; // the listener that logs in as soon as the account is active
    Call _storedLogin, _tokenRequest;
};

}
