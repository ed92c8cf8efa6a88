#pragma once
#include "base/Callback.h"
#include <array>
#include <vector>

namespace display {

class DisplayObject;
class Errors;

// The steps that an object goes through when it enters the stage, in this order.
enum class Entry { Theme, Members, Mediator, Control };

// Leads objects through the steps of entering and leaving the stage, parents first. Listeners may add, remove and dispose of
// anything meanwhile: objects that have left are skipped, and each step on the way in but Theme has one on the way out.
class StageDoor {
public:
    void watch(Entry, Callback<DisplayObject&> enter, Callback<DisplayObject&> leave);
    void enter(DisplayObject&, Errors&);
    void leave(DisplayObject&, Errors&); // call this while it still has its parent

private:
    class Walk;
    struct Watcher {
        Callback<DisplayObject&> enter, leave;
    };
    void letIn(DisplayObject&, Errors&);
    void turnOut(DisplayObject&, Errors&);

    std::array<Watcher, 4> _watchers;
    std::vector<DisplayObject*> _walked; // by all running walks, which may be nested
    uint32_t _departures = 0;
};

}
