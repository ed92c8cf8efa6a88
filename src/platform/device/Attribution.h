#pragma once
#include "base/Value.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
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
    virtual void start(const AttributionSettings&) = 0;
    Signal<const std::string&> campaign; // whenever more is known; empty: nothing yet
    virtual void track(const AttributionEvent&) = 0;
};

}
