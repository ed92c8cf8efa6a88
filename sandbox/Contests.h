#pragma once
#include "Routes.h"

// Tournaments at slot machines. While a guest is in one, it answers the requests that otherwise go to the slot machine.
namespace house::contests {

bool isIn(const Guest&);
Answer spin(Turn&);
Answer news(Turn&);
Answer chat(Turn&);
Answer standUp(Turn&);
// Chips for a gift that the player has tapped: in a tournament they replace its contents, also at the blackjack tables.
void payBounty(Turn&);
void leave(Guest&, double now); // for a guest who opens another game without leaving this one

}
