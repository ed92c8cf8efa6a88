#include "HoldemPlayer.h"
#include "../Shelf.h"

namespace house {

namespace {

// The first medal of a tournament needs "medalStart" wins, and each further one "medalMultiplier" more than the one before.
int medalsFor(int wins, const Value& cup)
{
    const int more = cup["medalMultiplier"].toInt32();
    int count = 0;
    for (int needed = cup["medalStart"].toInt32(); needed > 0 && wins >= needed; needed += more) {
        wins -= needed;
        ++count;
    }
    return count;
}

}

Value HoldemPlayer::record(const Shelf& shelf) const
{
    Value medals = Value::map();
    for (const auto& [cup, won] : wins)
        medals.set(std::to_string(cup), medalsFor(won, shelf.spec("PokerTournamentTableSpec", cup)));
    return Value::map({{"bAutoReBuyIn", reBuysIn}, {"bAutoTopOff", topsUp}, {"tournamentThemeMedalCounts", medals},
        {"activeGames", Value::list()}});
}

}
