#pragma once
#include "device/StartOptions.h"

class Kernel;

namespace device {

class Window;

// Brings files, life cycle, input and all ports into the injector. Throws std::runtime_error when another game is running with
// the same files.
void installDevice(Kernel&, const StartOptions& = {});

// Opens the window, lets the player's hands in, and has him asked where the usual answers would do without him. Throws
// std::runtime_error when this machine gives no such window.
Window& openWindow(Kernel&, const StartOptions& = {});

}
