#include "blackjack/Scenarios.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void Scenario::describe(Describe<Scenario>& c)
{
    c.base<BaseSpec>();
    c.fields<&Scenario::counter>();
}

void HandScenario::describe(Describe<HandScenario>& c)
{
    using T = HandScenario;
    c.base<Scenario>();
    for (const char* kind : {"ChipScenario", "DDWinsScenario", "DoubleDownScenario", "FlushScenario", "HitScenario",
             "LossesInARowScenario", "ManyCardWinScenario", "OfAKindScenario", "StraightScenario", "WinsInARowScenario"})
        c.alias(kind);
    c.fields<&T::chipAmount, &T::numFriends, &T::initialHandValue, &T::numCards, &T::cardCount, &T::numOfAKind, &T::numWins,
        &T::numLosses>();
    c.fields<&T::isMaxCity, &T::maxCityRequired, &T::needWinner, &T::orGreater, &T::matchRankRequired, &T::flushSuit,
        &T::kindRankString>();
}

}
