#pragma once
#include "wiring/Scoped.h"
#include <string>

namespace device {

// The system's clipboard. Without a window the text is kept in the game only.
class Clipboard : public Scoped {
public:
    bool set(const std::string&); // false above 1 MiB
    std::string text() const; // empty if there is no text or it is too long

private:
    std::string _own;
};

}
