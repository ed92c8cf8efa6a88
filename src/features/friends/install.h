#pragma once

class Kernel;

namespace service {

// Who the player's friends are, and where they play. Behind the player's accounts.
void installFriends(Kernel&);

}
