#pragma once

class Kernel;

namespace command::event {

// Takes the events out of the answers and hands each to the command of its name. Behind the player's accounts.
void installEvents(Kernel&);

// What the player is shown of all that the server tells him beside its answers. Behind the popups and what players send each other.
void installPlayerEvents(Kernel&);

}
