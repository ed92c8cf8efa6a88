#pragma once
#include "net/Http.h"

class Random;

namespace model {
class LoginModel;
}

namespace service {

// Builds requests from paths of the game server.
class ServerUrlBuilder : public Object {
public:
    static constexpr const char* CLIENT_VERSION_HEADER = "RNX-Client-Version";

    std::string buildUrl(std::string_view path, const Value& query = {}) const;
    // Sends a map as a form, and bytes unchanged. The path may also be a complete address; only the game server gets the session
    // cookie.
    net::HttpRequest buildUrlRequest(
        std::string_view path, const Value& params, std::string method = "GET", const Value& query = {}) const;
    void addSession(net::HttpRequest&) const; // the cookie, in the place of an older one

private:
    std::string complete(std::string address, const Value& query) const;
    bool isGameServer(const std::string& address) const;

    Inject<model::LoginModel> _login;
    Inject<net::AddressBook> _addresses;
    Inject<Random> _random;
    Inject<std::string> _appVersion{"appVersion"};
    InjectOptional<std::string> _sessionId{"sessionId"};
    InjectOptional<bool> _appendSessionId{"appendSessionId"};
};

}
