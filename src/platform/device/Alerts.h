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
    // Takes one or two buttons. A second alert replaces the first one, whose callback isn't called any more. It closes by
    // itself if the callback's scope ends.
    void show(std::string title, std::string message, std::vector<std::string> buttons, Callback<int> pressed);

private:
    Inject<Script> _script;
    Scope _shown;
};

}
