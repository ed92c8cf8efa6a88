#pragma once
#include "base/Scope.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <string>
#include <vector>

namespace device {

// The system's own message box. It works before anything of the game has loaded.
class Alerts : public Scoped {
public:
    // One or two buttons. A second alert replaces the first, whose buttons then say nothing any more.
    void show(std::string title, std::string message, std::vector<std::string> buttons, Callback<int> pressed);

private:
    Inject<Script> _script;
    Scope _shown;
};

}
