#pragma once
#include "net/Transport.h"
#include <memory>

class Kernel;

namespace net {

// Brings HttpClient, LoadQueue and Reachability into the injector, behind the device. Without a transport of its own the game
// speaks to real servers, or to the sandbox that the address book knows.
void installNet(Kernel&, std::unique_ptr<Transport> = nullptr);

}
