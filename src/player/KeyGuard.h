#pragma once
#include "base/Shared.h"

namespace model {

// Tells games that keys are no shortcuts now: a text input has the focus, or somebody keeps a Hold, such as an open panel.
class KeyGuard {
public:
    using Hold = Shared<const Counted>; // ends when it is replaced, and with its owner

    [[nodiscard]] Hold hold(bool isWanted = true) const { return isWanted ? _held : Hold(); }
    explicit operator bool() const;

private:
    const Hold _held{new Counted};
};

}
