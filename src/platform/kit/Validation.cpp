#include "kit/Validation.h"
#include "base/Error.h"
#include "base/Log.h"
#include "kit/Control.h"
#include "reflect/Class.h"

namespace kit {

namespace {
constexpr int mostTurns = 8; // updates of one control in one run
}

void Validation::join(Control& control)
{
    if (control._place >= 0)
        return;
    if (control._level >= _levels.size())
        _levels.resize(control._level + 1u);
    std::vector<Control*>& controls = _levels[control._level].controls;
    control._place = int32_t(controls.size());
    controls.push_back(&control);
    _lowest = std::min(_lowest, size_t(control._level));
}

void Validation::leave(Control& control)
{
    if (control._place < 0)
        return;
    _levels[control._level].controls[size_t(control._place)] = nullptr;
    control._place = -1;
}

Control* Validation::take()
{
    for (; _lowest < _levels.size(); ++_lowest) {
        Level& level = _levels[_lowest];
        while (level.next < level.controls.size()) {
            if (Control* control = level.controls[level.next++]) {
                leave(*control);
                return control;
            }
        }
        level.controls.clear();
        level.next = 0;
    }
    return nullptr;
}

void Validation::run()
{
    if (std::exchange(_isRunning, true))
        return;
    ++_run;
    while (Control* control = take()) {
        if (std::exchange(control->_lastRun, _run) != _run)
            control->_turns = 0;
        if (control->_turns == mostTurns) {
            _restless.push_back(control);
            continue;
        }
        ++control->_turns;
        try {
            control->validate();
        } catch (...) {
            report(std::current_exception(), "drawing a control");
        }
    }
    _isRunning = false;
    for (const Weak<Control>& restless : std::exchange(_restless, {})) {
        if (!restless || restless->_validation.get() != this)
            continue;
        join(*restless);
        if (!std::exchange(restless->_isKnownRestless, true))
            log(::Level::WARNING, restless->exactClass().printedName() + " \"" + restless->name() + "\" never comes to rest");
    }
}

}
