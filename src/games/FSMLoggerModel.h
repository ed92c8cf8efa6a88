#pragma once
#include "core/ConsoleModel.h"

namespace model {

// What state machines tell the console.
class FSMLoggerModel : public Object {
public:
    void log(std::string_view text) { _console->logDebug(text); }
    void logPhase(const std::string& phase, const std::string& state = {})
    {
        _console->logDebug("[FSM] Phase: " + phase + " // State: " + state);
    }

private:
    Inject<ConsoleModel> _console;
};

}
