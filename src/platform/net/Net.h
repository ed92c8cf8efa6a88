#pragma once
#include "net/Transport.h"
#include <memory>

class Kernel;

namespace net {

// Registers HttpClient, LoadQueue and Reachability. It must be called after installDevice(). Without a given transport the game
// uses the real network, or the sandbox if the address book has one.
void installNet(Kernel&, std::unique_ptr<Transport> = nullptr);

}
