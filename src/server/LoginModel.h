#pragma once
#include "wiring/Inject.h"
#include "wiring/Signal.h"
#include <string>
#include <vector>

namespace model {

// The current login: player, server and kind of account.
class LoginModel : public Object {
public:
    static constexpr const char *SN_FACEBOOK = "facebook", *SN_ZAZ = "zaz", *SN_GUEST = "guest";
    static constexpr const char *PLATFORM_WEB = "web", *PLATFORM_MOBILE = "mobile";

    std::string serverUrl; // base address of the game server
    std::string userId; // empty: not logged in
    std::string platform;
    bool firstLoad = false; // no player had logged in on this device before
    bool isLeaving = false; // the player logs out as soon as the game is left
    bool continuesWithNetwork = false; // after a logout, the login screen opens the social network's login automatically

    // The kind of the login, one of the SN_ names.
    const std::string& sn() const { return _sn; }
    void setSn(const std::string&); // also switches the services for invitations and posts
    bool snSupportsFriends() const { return _sn == SN_FACEBOOK; }

    // The kind of device, by the layout variants of its profile. All are false until there is one.
    static bool isTouch() { return hasVariant(".touch"); }
    static bool isPhone() { return hasVariant(".phone"); }
    static bool isIPad() { return isTouch() && !isPhone() && !hasVariant(".tabletWide"); }
    static bool isWeb();

    void logout();
    BaseSignal onLogout{"LoginModel_onLogout"}; // ends what waits for the player. The data may stay until onPlayerReplaced

    // Call this before the first data of a player arrive. If they belong to another player than before, onPlayerReplaced is
    // dispatched, and all models delete the data of the former player.
    void expect(const std::string& userId);
    BaseSignal onPlayerReplaced{"LoginModel_onPlayerReplaced"};

    // The session cookie. It is sent only on the platforms that the game settings list.
    const std::string& sessionId() const { return _sessionId; }
    void parseSessionIdFromCookie(std::string_view cookie);
    void checkCookiePlatform(const std::vector<std::string>& platforms, std::string_view platform);
    bool addPlatformCookie() const { return _addsCookie; }

protected:
    void postConstruct() override { serverUrl = *_serverUrl; }

private:
    static bool hasVariant(std::string_view);

    Inject<std::string> _serverUrl{"serverUrl"};
    Inject<BaseSignal> _mapViralService{"MapViralServiceSignal"};
    std::string _sn, _sessionId, _lastPlayer;
    bool _addsCookie = false;
};

}
