#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace device {

// Messages that reach the player while the game is closed.
class Push : public Scoped {
public:
    // Returns "registrationID:" with the id if the device is registered already. Otherwise returns an empty text, and
    // `registered` follows.
    virtual std::string registerDevice(const std::string& senderId) = 0;
    virtual std::string pendingPayload() = 0; // payload of the notice that started the game, or "false"

    Signal<std::string> registered, unregistered; // with the id
    Signal<std::string> message;
    Signal<std::string> failed, recoverable; // with a code
};

}
