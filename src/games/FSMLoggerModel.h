#pragma once
#include "core/ConsoleModel.h"

namespace model {

// What state machines tell the console.
class FSMLoggerModel : public Object {
public:
    void log(std::string_view text) { _console->logDebug(text); }

private:
    Inject<ConsoleModel> _console;
};

}
