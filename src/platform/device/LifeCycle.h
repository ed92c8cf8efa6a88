#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>
#include <string>
#include <vector>

namespace device {

// Why the game was started or called: "standard", "openUrl" with an address, "notification" with the notice's text.
struct Invocation {
    std::string reason = "standard";
    std::vector<std::string> arguments = {};
};

// Tells if the game is in the foreground. While it is minimised, it is inactive and its loop rests. Losing the focus doesn't
// count.
class LifeCycle : public Scoped {
public:
    LifeCycle();

    bool isActive() const { return _isActive; }
    Signal<> deactivated, activated; // always alternating
    Signal<Invocation> invoked; // kept until there is a listener; the first one is the start of the game
    Invocation launch() const { return _launch.value_or(Invocation{}); } // how the game was started
    void whenActive(Callback<>); // runs in the next Results step; if inactive, after the return and the listeners of `activated`

    Signal<> closing;
    // Sent in each frame after `closing`. A listener sets the value to delay the end by up to a second, to finish requests.
    Signal<bool&> finishing;

    // Called by the window, the start options, scripts and tests.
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
