#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace device {

// The system's spinner in the middle of the screen. Touches pass through it.
class Spinner : public Scoped {
public:
    void show() { turn(true); }
    void hide() { turn(false); }
    bool isShown() const { return _isShown; }
    Signal<> changed; // for the code that draws it

private:
    void turn(bool);

    Inject<Script> _script;
    bool _isShown = false;
};

}
