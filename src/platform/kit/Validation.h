#pragma once
#include "base/Object.h"
#include "base/Shared.h"
#include <vector>

namespace kit {

class Control;

// The controls on a stage that must be drawn again. Those with the fewest ancestors come first, equal ones in the order in which
// they joined.
class Validation : public Counted {
public:
    void join(Control&); // again changes nothing
    void leave(Control&);
    void run(); // until none is left; who never comes to rest waits for the next run

private:
    struct Level {
        std::vector<Control*> controls; // none where one has left
        size_t next = 0;
    };
    Control* take();

    std::vector<Level> _levels; // by number of ancestors
    size_t _lowest = 0; // nobody waits above it
    std::vector<Weak<Control>> _restless;
    uint32_t _run = 0;
    bool _isRunning = false;
};

}
