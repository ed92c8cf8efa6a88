#pragma once
#include "base/Callback.h"
#include <array>
#include <vector>

namespace display {

class DisplayObject;
class Errors;

// Who has something to do with each object that comes to the stage, in this order.
enum class Entry { Theme, Members, Mediator, Control };

// The one order in which objects come to the stage and leave it. Subtrees are walked parents first. Listeners may add, remove
// and dispose of anything meanwhile: whatever has left is skipped, and each step that an object went through on its way in is
// answered by one on its way out.
class StageDoor {
public:
    void watch(Entry, Callback<DisplayObject&> enter, Callback<DisplayObject&> leave);
    void enter(DisplayObject&, Errors&);
    void leave(DisplayObject&, Errors&); // while it still has its parent

private:
    class Walk;
    struct Watcher {
        Callback<DisplayObject&> enter, leave;
    };
    void letIn(DisplayObject&, Errors&);
    void turnOut(DisplayObject&, Errors&);

    std::array<Watcher, 4> _watchers;
    std::vector<DisplayObject*> _walked; // by all walks that are going on, one inside the other
    uint32_t _departures = 0;
};

}
