#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace device {

class Vibration : public Scoped {
public:
    void vibrate(int milliseconds); // a desktop only notes it in the journal

private:
    Inject<Script> _script;
};

}
