#pragma once
#include "PickGame.h"

namespace house {

// The bonus game of The Bun Boat: a bun with one to three layers of toppings. Pays are in tenths of the total bet, by topping.
// Wished is "plain" for a bun without toppings, or the number of layers.
PickGame drawBun(const Value& pays, double totalBet, Random&, const Value& wished = {});

}
