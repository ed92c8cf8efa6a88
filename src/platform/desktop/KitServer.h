#pragma once
#include "device/Forward.h"
#include "net/Http.h"

namespace device {

// The servers of store, ad network, social network and mail. Only they sign purchases and grant rewards, never the game itself.
class KitServer : public Scoped {
public:
    // Signs a purchase. The result is nothing if the server fails: ask again later. It is an empty text without a network.
    void sign(const std::string& json, Callback<std::optional<std::string>> signature);
    // Asks for a reward, which then comes with the game server's next answer. `granted` gets false if the server refuses or
    // fails, and true without a network.
    void reward(const std::string& user, const std::string& currency, double amount, Callback<bool> granted = {});

    // The requests that others have sent to a person through the social network: [{"id", "from", "message", "data"}].
    void letters(const std::string& person, Callback<const Value&> arrived);
    void removeLetter(const std::string& person, const std::string& id);

    // The e-mails that have come since the last call: [{"to", "password"}].
    void mail(Callback<const Value&> arrived);

private:
    void ask(const net::Form& reward, int attempts, Callback<bool> granted);
    void post(const std::string& path, net::Form, net::HttpEvents = {});

    Inject<DeviceInfo> _info;
    InjectOptional<net::HttpClient> _http; // null without a network
};

}
