#pragma once

class Kernel;

namespace service {

// The player's account at the real-money service. Its services are there for who makes them; nobody does yet.
void installBetable(Kernel&);

}
