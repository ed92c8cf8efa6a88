#pragma once
#include "device/Forward.h"
#include "device/StartOptions.h"

class Kernel;

namespace display {
class Display;
}

namespace device {

// Brings files, life cycle, input and all ports into the injector. Throws std::runtime_error when another game is running with
// the same files.
void installDevice(Kernel&, const StartOptions& = {});

// Opens the window and lets the player's hands in. Throws std::runtime_error when this machine gives no such window.
Window& openWindow(Kernel&, const StartOptions& = {});

// Shows the device's own cards over the game. From now on the player is asked where the usual answers did without him.
void showPanels(Kernel&, display::Display&, const StartOptions& = {});

}
