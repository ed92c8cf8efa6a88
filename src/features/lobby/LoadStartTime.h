#pragma once
#include "base/Object.h"

namespace model {

// When the present load began: that of the game, later that of each table and machine. In seconds since the start.
struct LoadStartTime : Object {
    double time = 0;
};

}
