#pragma once
#include "wiring/Inject.h"
#include "wiring/Signal.h"
#include <string>
#include <vector>

namespace model {

// Who is logged in, where, and how.
class LoginModel : public Object {
public:
    static constexpr const char *SN_FACEBOOK = "facebook", *SN_ZAZ = "zaz", *SN_GUEST = "guest";
    static constexpr const char *PLATFORM_WEB = "web", *PLATFORM_MOBILE = "mobile";

    std::string serverUrl; // base address of the game server
    std::string userId; // empty: nobody is logged in
    std::string platform;
    bool firstLoad = false; // nobody had logged in on this device before
    bool continuesWithNetwork = false; // the login screen that follows a logout opens the social network's login by itself

    // The kind of the login, one of the SN_ names.
    const std::string& sn() const { return _sn; }
    void setSn(const std::string&); // viral services follow it
    bool snSupportsFriends() const { return _sn == SN_FACEBOOK; }
    void logout();
    BaseSignal onLogout{"LoginModel_onLogout"}; // nothing of the player may stay

    // Whose data come next, told before the first of them. If it is not who was here before, everybody forgets that player.
    void expect(const std::string& userId);
    BaseSignal onPlayerReplaced{"LoginModel_onPlayerReplaced"};

    // The session cookie. It goes out with each request on the platforms that the game settings list.
    const std::string& sessionId() const { return _sessionId; }
    void parseSessionIdFromCookie(std::string_view cookie);
    void checkCookiePlatform(const std::vector<std::string>& platforms, std::string_view platform);
    bool addPlatformCookie() const { return _addsCookie; }

protected:
    void postConstruct() override { serverUrl = *_serverUrl; }

private:
    Inject<std::string> _serverUrl{"serverUrl"};
    Inject<BaseSignal> _mapViralService{"MapViralServiceSignal"};
    std::string _sn, _sessionId, _lastPlayer;
    bool _addsCookie = false;
};

}
