#pragma once

class Kernel;

namespace command::lobby {

// The application's state machine, and the ways between lobbies and games. Behind the popups and the player's accounts.
void installNavigation(Kernel&);

}

namespace view {

// The frame in which all lobbies stand. Behind the navigation.
void installLobby(Kernel&);

}
