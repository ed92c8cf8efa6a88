#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>
#include <string>
#include <vector>

namespace device {

// Why the game was started or called: "standard", "openUrl" with the address first, "notification" with its text first.
struct Invocation {
    std::string reason = "standard";
    std::vector<std::string> arguments = {};
};

// Whether the player has the game before him. A minimised window is in the background, and the loop rests; one that only
// lost the focus is not.
class LifeCycle : public Scoped {
public:
    LifeCycle();

    bool isActive() const { return _isActive; }
    Signal<> deactivated, activated; // strictly in turn
    Signal<Invocation> invoked; // keeps what has come until somebody listens; the start itself is the first
    Invocation launch() const { return _launch.value_or(Invocation{}); } // how the game was started
    void whenActive(Callback<>); // in the next results, or after the return and all that listen to it

    Signal<> closing;
    Signal<bool&> finishing; // asked after it: true keeps the game for what must still get out, for a second at most

    // For the window, the start options, scripts and tests.
    void deactivate();
    void activate();
    void invoke(Invocation);
    void close();

private:
    void beginFrame();
    void finish();

    bool _isActive = true;
    std::optional<double> _closedAt;
    std::optional<Invocation> _launch;
    std::vector<Invocation> _invocations;
    std::vector<Callback<>> _waiting;
};

}
