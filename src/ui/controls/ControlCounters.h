#pragma once
#include "display/DisplayObject.h"

namespace service {
class StatsController;
}

namespace ui::controls {

// The view or list row that contains a control; null if there is none.
display::Container* enclosingView(const display::DisplayObject&);

// Counts how players use a control.
class ControlCounters {
public:
    ControlCounters(service::StatsController* stats, std::string id)
        : id(std::move(id))
        , _stats(stats)
    {
    }

    enum Naming { WithView, Alone };
    void enter(display::DisplayObject& control, Naming); // call it each time the control is added to the stage

    std::string id; // name in the statistics; if it ends in "-", the control's name is added

private:
    service::StatsController* const _stats; // null: nothing is counted
    bool _isRegistered = false;
};

}
