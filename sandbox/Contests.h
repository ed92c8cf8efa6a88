#pragma once
#include "Routes.h"

// Whoever plays in a tournament is served here, at the paths of the slot machines.
namespace house::contests {

bool isIn(const Guest&);
Answer spin(Turn&);
Answer news(Turn&);
Answer chat(Turn&);
Answer standUp(Turn&);
void payBounty(Turn&); // instead of a gift that has floated by
void leave(Guest&, double now); // without a message: the guest has opened another game

}
