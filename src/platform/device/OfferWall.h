#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace device {

// Offers of other companies for which the player gets chips. The game server grants them.
class OfferWall : public Scoped {
public:
    virtual void registerTouchpoint(const std::string& name, const std::string& code) = 0;
    virtual void check(const std::string& name) = 0; // lets the wall check if it has offers
    virtual void setUser(const std::string& sid) = 0; // the player's id, ":" and the wall's currency
    virtual void setLevel(int) = 0;
    virtual void open(const std::string& name) = 0;
    Signal<> closed;
};

}
