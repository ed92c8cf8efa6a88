#pragma once
#include "wiring/Scoped.h"

class Injector;

namespace context {

// Follows the links and notifications that have opened the game, or that come while it runs. Any page can make a link, so what it
// says is taken for what it may be and no more.
Ref<Scoped> followDeepLinks(Injector&);

}
