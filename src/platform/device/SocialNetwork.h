#pragma once
#include "base/Value.h"
#include "wiring/Scoped.h"
#include <optional>
#include <string>
#include <vector>

namespace device {

// The social network's own app on the device.
class SocialNetwork : public Scoped {
public:
    enum Permissions { Read, Publish };
    using Ended = Callback<bool, bool, std::string>; // success, cancelled by the player, error

    virtual void initialise(const std::string& application, Callback<> done) = 0;
    virtual std::optional<std::string> accessToken() const = 0; // of the current login, which may come from an earlier run

    virtual void login(Permissions, const std::vector<std::string>& permissions, Ended) = 0;
    virtual void logout() = 0;

    // The answer is the requested data, with lists as {"data": [...]}, or {"error": {"message", "type", "code"}}.
    virtual void graph(const std::string& path, const Value& fields, const std::string& method, Callback<const Value&> done) = 0;

    virtual void shareLink(const Value& content, Ended) = 0;
    virtual void requestDialog(const Value& content, Ended) = 0;
    virtual void logPurchase(double price, const std::string& package, const std::string& currency) = 0;
};

}
