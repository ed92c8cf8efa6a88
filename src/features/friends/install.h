#pragma once

class Kernel;

namespace service {

// Friends, and what lobbies ask for. Behind the player's accounts.
void installCompany(Kernel&);

}
