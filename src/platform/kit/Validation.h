#pragma once
#include "base/Object.h"
#include "base/Shared.h"
#include <vector>

namespace kit {

class Control;

// The controls on a stage that must be updated. Those with the fewest ancestors come first, then those that joined first.
class Validation : public Counted {
public:
    void join(Control&); // no effect if it has joined already
    void leave(Control&);
    void run(); // updates controls until none is left; one that is invalidated again and again waits for the next run

private:
    struct Level {
        std::vector<Control*> controls; // null where a control has left
        size_t next = 0;
    };
    Control* take();

    std::vector<Level> _levels; // by number of ancestors
    size_t _lowest = 0; // no control is waiting on a lower level
    std::vector<Weak<Control>> _restless;
    uint32_t _run = 0;
    bool _isRunning = false;
};

}
