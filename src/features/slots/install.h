#pragma once

class Kernel;

namespace service {

// Slot machines: the way to a seat, the bank around it, spins.
void installSlots(Kernel&);

}
