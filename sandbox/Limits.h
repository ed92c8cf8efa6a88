#pragma once
#include "Routes.h"
#include <optional>

namespace house {

// What a game allows, by its spec.
bool isOpenTo(const Guest&, const Value& spec); // by his level, or because he has paid for it
bool isBetAt(const Value& spec, int level, double bet);

// What players may not do because they wished so. The house counts the time and judges; the client only shows it.

// The limits of these new settings, as far as they may change now. Each change locks its limit for a while.
Value acceptLimits(const Turn&, const Value& wanted);
// Why the player may not play on, or bet so much; he hears of it as well. Whoever may is not held up.
std::optional<Answer> refusePlay(Turn&, double bet = 0);

}
