#pragma once
#include "wiring/Signal.h"

namespace resources {

// What is no file, but a view cannot be built without it either: the player's data.
class Dependency {
public:
    virtual ~Dependency() = default;
    virtual bool isReady() const = 0;
    virtual BaseSignal& onReady() = 0;
};

}
