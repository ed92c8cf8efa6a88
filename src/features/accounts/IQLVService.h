#pragma once
#include <string>

namespace service {

// Accounts of the game itself, without a social network. Answers are sent as signals: "CreationTokenResponse" and
// "LoginTokenResponse" with the token, "ZAZAccountActiveSignal", "ZAZLoginSuccessSignal", "ZAZLoginFailedSignal" and
// "ZAZNoLoginKesIdSignal".
class IQLVService {
public:
    virtual ~IQLVService() = default;
    virtual void requestCreationToken() = 0;
    virtual void requestLoginToken() = 0; // a token for the next login
    // Without an email, the account is bound to this device. Logs in afterwards.
    virtual void createUserAccount(const std::string& createToken, const std::string& name, const std::string& email,
        const std::string& password, bool emailOptIn)
        = 0;
    virtual void verifyCode(const std::string& kesId, const std::string& code) = 0;
    virtual void resendVerifyCode(const std::string& kesId) = 0;
    virtual void forgotPassword(const std::string& email) = 0;
    virtual void setIdentity(const std::string& firstName, const std::string& pictureUrl) = 0;
    virtual void loginStatus() = 0;
    // Without arguments: with the stored account.
    virtual void login(const std::string& email = {}, const std::string& password = {}) = 0;
    virtual bool hasKesId() const = 0; // true if an account is stored on this device
    virtual void clearStoredLogin() = 0;
};

}
