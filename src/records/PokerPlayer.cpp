#include "records/PokerPlayer.h"
#include "reflect/Describe.h"

namespace dataModel::poker {

void PokerPlayer::describe(Describe<PokerPlayer>& c)
{
    using T = PokerPlayer;
    c.fields<&T::bAutoReBuyIn, &T::bAutoTopOff, &T::tournamentThemeMedalCounts, &T::activeGames>();
}

}
