#pragma once
#include "net/Http.h"

namespace model {
class LoginModel;
}

namespace service {

// Turns paths of the game server into requests.
class ServerUrlBuilder : public Object {
public:
    static constexpr const char* CLIENT_VERSION_HEADER = "RNX-Client-Version";

    std::string buildUrl(std::string_view path, const Value& query = {}) const;
    // A map goes out as a form, bytes as they are. The path may be a whole address; the session stays with the game server.
    net::HttpRequest buildUrlRequest(
        std::string_view path, const Value& params, std::string method = "GET", const Value& query = {}) const;

private:
    bool isGameServer(const std::string& address) const;

    Inject<model::LoginModel> _login;
    Inject<net::AddressBook> _addresses;
    Inject<std::string> _appVersion{"appVersion"};
};

}
