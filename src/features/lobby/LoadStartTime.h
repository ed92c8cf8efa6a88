#pragma once
#include "base/Object.h"

namespace model {

// When the current loading process began: first that of the application, later that of each table and machine. Seconds since the
// start.
struct LoadStartTime : Object {
    double time = 0;
};

}
