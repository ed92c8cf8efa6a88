#pragma once
#include "wiring/Scoped.h"
#include <string>

namespace device {

// The system's clipboard. Without a window it is one of the game's own.
class Clipboard : public Scoped {
public:
    bool set(const std::string&); // false above 1 MiB
    std::string text() const; // empty when there is none, or too much

private:
    std::string _own;
};

}
