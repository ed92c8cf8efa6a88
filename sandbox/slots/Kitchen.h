#pragma once
#include "PickGame.h"

namespace house {

// The otter looks for a bun and stacks what he finds on it. Pays are in tenths of the total bet; "pays" has those of all
// toppings. Wished are "plain", a bun with nothing in it, or a number of buns.
PickGame drawBun(const Value& pays, double totalBet, Random&, const Value& wished = {});

}
