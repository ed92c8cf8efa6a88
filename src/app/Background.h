#pragma once
#include "wiring/Scoped.h"

class Injector;

namespace context {

// Answers the device when the game goes to the background and comes back. The player's data are loaded again then; after two
// minutes the whole client, and after four the login is renewed as well.
Ref<Scoped> watchBackground(Injector&);

}
