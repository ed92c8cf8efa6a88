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

// Tells the game which advertising campaign has brought the player, and reports the player's purchases and progress to it.
class Attribution : public Scoped {
public:
    virtual void start(const AttributionSettings&) = 0;
    Signal<const std::string&> campaign; // sent whenever more is known; empty while nothing is
    virtual void track(const AttributionEvent&) = 0;
};

}
