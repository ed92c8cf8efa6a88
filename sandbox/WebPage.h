#pragma once
#include "Exchange.h"

namespace house {

class Shelf;

// What a browser shows in place of any page on the web to which the game leads: there is no web here.
Reply webPage(const Shelf&, const Request&);

}
