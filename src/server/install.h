#pragma once

class Kernel;

namespace service {

// The way to the game server and what comes from there before any feature: specs, telemetry, error reports. Behind core, device
// and network.
void installServices(Kernel&);

}
