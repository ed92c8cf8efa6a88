#pragma once
#include "base/Value.h"

namespace house {

// Machines are always as new as they were made: {"days": -3} as a date is three days before now, by the house's clock.
Value dated(Value spec, double now);

}
