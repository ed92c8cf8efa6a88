#pragma once
#include "device/Forward.h"
#include "net/Http.h"

namespace device {

// The kits' own servers: what only they may do, signing a purchase or granting a reward, is never done by the game.
class KitServer : public Scoped {
public:
    // None when the server did not answer as it should: ask again later. Empty on a device without a network.
    void sign(const std::string& json, Callback<std::optional<std::string>> signature);
    // Comes with the player's next answer, unless the server refuses it. Whether it did not; on a device without a network, too.
    void reward(const std::string& user, const std::string& currency, double amount, Callback<bool> granted = {});

    // What others have sent to a person through the social network: [{"id", "from", "message", "data"}].
    void letters(const std::string& person, Callback<const Value&> arrived);
    void removeLetter(const std::string& person, const std::string& id);

private:
    void ask(const net::Form& reward, int attempts, Callback<bool> granted);
    void post(const std::string& path, net::Form, net::HttpEvents = {});

    Inject<DeviceInfo> _info;
    InjectOptional<net::HttpClient> _http; // none: a device without a network
};

}
