#pragma once
#include "PickGame.h"

namespace house {

// Imps climb to the lamp, row by row; each crate holds something that sends some of them away. Wished weapons come first.
PickGame drawWaves(double lineBet, Random&, const Value& wished = {});

}
