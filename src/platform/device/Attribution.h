#pragma once
#include "base/Value.h"
#include "wiring/Scoped.h"
#include <string>

namespace device {

struct AttributionSettings {
    std::string token, environment = "production", logLevel = "error";
    bool buffering = false;
};

struct AttributionEvent {
    std::string token;
    Value parameters = {};
    double revenue = 0;
    std::string currency = {};
};

// Tells the game which campaign brought the player, and the campaign what came of it.
class Attribution : public Scoped {
public:
    virtual void start(const AttributionSettings&, Callback<std::string> campaign) = 0; // empty: none
    virtual void track(const AttributionEvent&) = 0;
};

}
