#pragma once
#include "Routes.h"

// The drinks of a guest. Others at his machine see them.
namespace house::bar {

void serve(Turn&, int drink, const Value& giver = {}); // none: his own
void clear(Turn&); // before a spin: empty glasses make room for others
Value sip(Turn&); // what the drinks have won with a spin, as the client's "drinks"; it is his at once
Value begun(const Turn&, const Value& sips); // those of them that were the first of their glass
void crown(Casino&, Guest&, const Value& drink); // if nobody has won more with one like this
Value kings(const Casino&); // who has won most with each drink, as the client's drink states

}
