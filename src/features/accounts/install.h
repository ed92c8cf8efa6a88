#pragma once

class Kernel;

namespace service {

// The player: his accounts and logins, his record, and what happens to him. Behind the services, the translations and the views.
// The start publishes "platform", "subPlatform", "zazDevice" and "appStoreUrl" before the first login, and holds the barriers
// between the signals of the way in.
void installAccounts(Kernel&);

}

namespace view {

// The login screen, on the services of the player's accounts.
void installLogin(Kernel&);

}
