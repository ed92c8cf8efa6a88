#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>

namespace device {

// Warns when the machine runs out of memory, at most once a minute. It also returns the game's unused memory to the system.
class MemoryWatch : public Scoped {
public:
    void start(); // no effect if it has started already
    Signal<uint64_t> low; // with the number of free bytes
    static uint64_t heldMemory(); // by this process, in bytes

private:
    void look();
    void giveBackUnused();

    Inject<Script> _script;
    bool _isStarted = false;
    std::optional<double> _warnedAt;
    uint64_t _needed = 0; // bytes held after memory was last returned to the system
};

}
