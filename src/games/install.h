#pragma once

class Kernel;

namespace model {

// What all games share: their rooms, and the queue of what the server lets happen there. Behind the core.
void installGames(Kernel&);

}
