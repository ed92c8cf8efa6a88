#pragma once
#include <string>

namespace service {

// Logs in at the game server with the login of another network. It ends in "LoginSuccessSignal" or "LoginFailedSignal"; an
// answer that does not bring the player calls for the login screen.
class ILoginService {
public:
    virtual ~ILoginService() = default;
    virtual void loginWithUserName(const std::string& userName) = 0;
    virtual void loginWithFacebookAccessToken(const std::string& accessToken, const std::string& fbUserId) = 0;
    virtual void setRequestIds(const std::string&) = 0; // of the link that opened the game; they go out with the next login
    virtual void logout() = 0;
};

}
