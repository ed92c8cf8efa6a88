#pragma once
#include "Routes.h"
#include <optional>

namespace house {

// Rules that come from a game's spec.
bool isOpenTo(const Guest&, const Value& spec); // by the guest's level, or because they have unlocked it
// The map opens one harbour after the other: each needs torches, and the complete collections of those before it. True for
// machines that aren't on the map.
bool isReached(const Guest&, const Shelf&, int machine);
bool isBetAt(const Value& spec, int level, double bet);

// Limits that players set for themselves. The server measures the time and enforces them; the client only shows them.

// Returns the settings with the changes that are allowed now. A changed limit is locked for a day.
Value acceptLimits(const Turn&, const Value& wanted);
// The refusal if a time limit is reached or the bet is too high, else none. Call it before each bet.
std::optional<Answer> refusePlay(Turn&, double bet = 0);
bool isTimeUp(Guest&, double now); // a time limit is reached, and the client is told so
// Only counts the time: a tournament that is paid for can be played to its end.
void countPlay(Guest&, double now);

}
