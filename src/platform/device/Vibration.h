#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace device {

class Vibration : public Scoped {
public:
    void vibrate(int milliseconds); // nothing to feel on a desktop

private:
    Inject<Script> _script;
};

}
