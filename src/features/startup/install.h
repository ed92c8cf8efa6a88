#pragma once

class Kernel;

namespace command::startup {

// What leads from the first answer of the network to the lobby, and back to it after a reload. Behind all that it loads and
// shows.
void installStartup(Kernel&);

}
