#pragma once
#include "device/Forward.h"
#include "net/Http.h"

namespace device {

// The kits' own servers: what only they may do, signing a purchase or granting a reward, is never done by the game.
class KitServer : public Scoped {
public:
    void sign(const std::string& json, Callback<std::string> signature); // empty when no server answers
    void reward(const std::string& user, const std::string& currency, double amount); // comes with the player's next answer

private:
    void post(const std::string& path, net::Form, net::HttpEvents = {});

    Inject<DeviceInfo> _info;
    InjectOptional<net::HttpClient> _http; // none: a device without a network
};

}
