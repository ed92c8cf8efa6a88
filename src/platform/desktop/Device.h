#pragma once
#include "device/Forward.h"
#include "device/StartOptions.h"

class Kernel;

namespace display {
class Display;
}

namespace device {

// Registers files, life cycle, input and all services of the device in the injector. Throws std::runtime_error if another game is
// running with the same files.
void installDevice(Kernel&, const StartOptions& = {});

// Opens the window and starts reading its input. Throws std::runtime_error if no window can be opened.
Window& openWindow(Kernel&, const StartOptions& = {});

// Draws the device's panels over the game. From now on the player is asked to answer for the store, ads and so on, if the game
// is visible and the options don't forbid it.
void showPanels(Kernel&, display::Display&, const StartOptions& = {});

}
