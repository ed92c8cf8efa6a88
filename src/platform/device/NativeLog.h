#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <string_view>

namespace device {

// Writes to the system's log, without secrets, and each text as one line.
class NativeLog : public Scoped {
public:
    void write(std::string_view text);
    bool isPrinted = false; // also on the standard error output
    bool takesTraces = false;

private:
    Inject<Script> _script;
};

}
