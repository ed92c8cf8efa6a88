#pragma once
#include "wiring/Signal.h"

namespace resources {

// Something other than a file that a view needs before it can be built, such as the player's data.
class Dependency {
public:
    virtual ~Dependency() = default;
    virtual bool isReady() const = 0;
    virtual BaseSignal& onReady() = 0;
};

}
