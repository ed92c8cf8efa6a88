#pragma once
#include "core/ProcessManager.h"

namespace display {
class DisplayObject;
}

namespace animations {

// The process manager that a control's animations belong to, by the name that its layout gives.
class ManagerChoice {
public:
    processes::BaseProcessManager* get() const { return _manager.get(); }
    std::string name() const; // the id of a mini process manager; empty for the global one
    // True: it is another one. A name may lead nowhere until the control is on the stage.
    bool choose(const std::string& name, display::DisplayObject& control);
    bool chooseAgain(display::DisplayObject& control) { return !_manager && !_wanted.empty() && choose(_wanted, control); }
    void choose(processes::BaseProcessManager& manager) { _manager = &manager; }
    void reset() { _manager = nullptr; }

private:
    std::string _wanted;
    Weak<processes::BaseProcessManager> _manager;
};

}
