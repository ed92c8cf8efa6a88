#pragma once
#include "base/Value.h"
#include "wiring/Scoped.h"
#include <string>

namespace device {

// The kits' own servers: what only they may do, signing a purchase or granting a reward, is never done by the game.
class KitServer : public Scoped {
public:
    void post(const std::string& path, const Value& body, Callback<const Value&> answered = {}); // undefined: no answer came
    void reward(const std::string& user, const std::string& currency, double amount);
};

}
