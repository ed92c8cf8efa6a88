#pragma once
#include "base/Value.h"
#include <string_view>

namespace house {

// Replaces relative dates in a machine's spec: {"days": -3} becomes three days before now. So new machines always look new.
Value dated(Value spec, double now);

// On some days of the year all packages of the shop have a discount. Times in epoch milliseconds.
struct Season {
    std::string_view theme; // how the client decorates the sale; empty: it is an ordinary day
    double end = 0;
};
Season seasonAt(double now);

}
