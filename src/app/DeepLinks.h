#pragma once
#include "wiring/Scoped.h"

class Injector;

namespace context {

// Handles links and notifications that open the game or arrive while it runs. Any web page can contain such a link, so its
// content is checked before it is used.
Ref<Scoped> followDeepLinks(Injector&);

}
