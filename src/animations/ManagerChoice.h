#pragma once
#include "core/ProcessManager.h"

namespace display {
class DisplayObject;
}

namespace animations {

// The process manager for a control's animations, selected by the name in the layout.
class ManagerChoice {
public:
    processes::BaseProcessManager* get() const { return _manager.get(); }
    std::string name() const; // id of a mini process manager; empty for the global one
    // True if the manager has changed. Some names are only valid when the control is on the stage.
    bool choose(const std::string& name, display::DisplayObject& control);
    bool chooseAgain(display::DisplayObject& control) { return !_manager && !_wanted.empty() && choose(_wanted, control); }
    void choose(processes::BaseProcessManager& manager) { _manager = &manager; }
    void reset() { _manager = nullptr; }

private:
    std::string _wanted;
    Weak<processes::BaseProcessManager> _manager;
};

}
