#pragma once
#include <span>

class Kernel;

namespace context {

// Whoever brings something into the game, each behind what it stands on. Display and controls of the platform are there before.
std::span<void (*const)(Kernel&)> features();

}
