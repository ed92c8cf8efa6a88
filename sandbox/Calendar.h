#pragma once
#include "base/Value.h"

namespace house {

// Replaces relative dates in a machine's spec: {"days": -3} becomes three days before now. So new machines always look new.
Value dated(Value spec, double now);

}
