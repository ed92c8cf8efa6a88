#pragma once
#include "Routes.h"

// The drinks of a guest. Each bet takes a sip of the active drinks, and a sip may win chips. Neighbours at the same slot machine
// see them.
namespace house::bar {

constexpr int firstDrink = 501; // of DrinkSpec: what neighbours and friends give

void serve(Turn&, int drink, const Value& giver = {}); // adds a drink to the guest's; without a giver, the guest has bought it
void clear(Turn&); // removes empty drinks; call it before each sip
Value sip(Turn&); // takes a sip and books what it wins at once; returns the client's "drinks"
Value begun(const Turn&, const Value& sips); // of these sips, those that were the first of their drink
void crown(Casino&, Guest&, const Value& drink); // makes the guest this drink's king if it won them more than the current king
Value kings(const Casino&); // the current king of each drink, as the client's drink states

// At a card table: takes a sip, books what it wins, and tells the clients there. True if a glass is empty now.
bool sipAtTable(Guest&, const Shelf&, int seat, const std::function<void(const std::string& act, Value fields)>& tell,
    const std::function<void(Guest&, const Value& drink)>& drinkWon);

}
