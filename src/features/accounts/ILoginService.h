#pragma once
#include <string>

namespace service {

// Logs in at the game server with the login of another network. Ends in "LoginSuccessSignal" or "LoginFailedSignal"; an answer
// without a player opens the login screen.
class ILoginService {
public:
    virtual ~ILoginService() = default;
    virtual void loginWithUserName(const std::string& userName) = 0;
    virtual void loginWithFacebookAccessToken(const std::string& accessToken, const std::string& fbUserId) = 0;
    virtual void setRequestIds(const std::string&) = 0; // ids from the link that opened the game; sent with the next login
    virtual void logout() = 0;
};

}
