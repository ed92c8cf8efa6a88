#pragma once
#include "wiring/Scoped.h"

class Injector;

namespace context {

// Handles the game going to the background and coming back. Each return reloads the player's data; after two minutes the whole
// client is reloaded, which also renews the login.
Ref<Scoped> watchBackground(Injector&);

}
