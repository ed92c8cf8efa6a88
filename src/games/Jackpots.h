#pragma once
#include "base/Numbers.h"
#include "wiring/Scoped.h"
#include <map>

namespace model {

struct JackpotThemeStateModel;

// The progressive jackpots. Each is one number, at the door of its machine and inside, and only grows until somebody wins it. The
// server sends the amounts of one and of two minutes ago: the number begins with the older one and then follows the newer one, so
// it never exceeds the real amount.
class Jackpots : public Scoped {
public:
    // With each answer that contains one. The first amount from an old state doesn't grow until the next answer.
    void hear(const JackpotThemeStateModel&, bool isOld = false);
    double amount(int32_t specId) const; // now, in whole chips; unset: the server hasn't told it yet

private:
    struct Pot {
        double amount = 0, growth = 0; // chips at `since`; chips per second
        double since = 0;
        double lastWin = 0; // epoch milliseconds
        Call drop; // after a win
        void restart(double amount, double growth, double now);
        double at(double time) const;
    };
    std::map<int32_t, Pot> _pots; // by spec id
};

}
