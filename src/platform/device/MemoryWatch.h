#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>

namespace device {

// Warns when the machine runs out of memory, at most once a minute, and gives back what the game has no use for.
class MemoryWatch : public Scoped {
public:
    void start(); // again: nothing
    Signal<uint64_t> low; // with the bytes that are left
    static uint64_t heldMemory(); // by this process, in bytes

private:
    void look();
    void giveBackUnused();

    Inject<Script> _script;
    bool _isStarted = false;
    std::optional<double> _warnedAt;
    uint64_t _needed = 0; // bytes, since the game last gave some back
};

}
