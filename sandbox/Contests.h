#pragma once
#include "Routes.h"

// Tournaments at slot machines. While a guest is in one, it answers the requests that otherwise go to his slot machine.
namespace house::contests {

bool isIn(const Guest&);
Answer spin(Turn&);
Answer news(Turn&);
Answer chat(Turn&);
Answer standUp(Turn&);
void payBounty(Turn&); // chips for a gift that the player has tapped; in a tournament they replace its contents
void leave(Guest&, double now); // for a guest who opens another game without leaving this one

}
