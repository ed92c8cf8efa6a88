#pragma once
#include "display/DisplayObject.h"

namespace service {
class StatsController;
}

namespace ui::controls {

// The view or list row that contains a control; null if there is none.
display::Container* enclosingView(const display::DisplayObject&);

// Counts how players use a control, from its first screen on.
class ControlCounters {
public:
    ControlCounters(service::StatsController* stats, std::string id)
        : id(std::move(id))
        , _stats(stats)
    {
    }

    enum Naming { WithView, Alone };
    void enter(display::DisplayObject& control, Naming); // once for each time it comes to the stage

    std::string id; // the name in the measures; one that ends in "-" gets that of the control behind it

private:
    service::StatsController* const _stats; // none: it counts nothing
    bool _isRegistered = false;
};

}
