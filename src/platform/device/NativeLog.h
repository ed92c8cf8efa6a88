#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <string_view>

namespace device {

// The system's log: secrets are taken out, and each text is one line.
class NativeLog : public Scoped {
public:
    void write(std::string_view text);
    bool isPrinted = false; // on the standard error output; the journal has it anyway
    bool takesTraces = false;

private:
    Inject<Script> _script;
};

}
