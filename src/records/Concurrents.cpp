#include "records/Concurrents.h"
#include "reflect/Describe.h"

namespace dataModel {

void GameMembership::describe(Describe<GameMembership>& c)
{
    using T = GameMembership;
    c.base<PlayerSummary>();
    c.fields<&T::gameSpecId, &T::gameId, &T::gameState>();
}

void Concurrents::describe(Describe<Concurrents>& c)
{
    using T = Concurrents;
    c.fields<&T::onlineFriends, &T::offlineFriends, &T::onlineInGameFriends, &T::offlineInGameFriends, &T::concurrents>();
}

void CurrentBJTournamentTheme::describe(Describe<CurrentBJTournamentTheme>& c)
{
    using T = CurrentBJTournamentTheme;
    c.fields<&T::specId, &T::buyIn, &T::startingChips>();
}

void CurrentSlotsTournamentTheme::describe(Describe<CurrentSlotsTournamentTheme>& c)
{
    c.base<CurrentBJTournamentTheme>();
    c.fields<&CurrentSlotsTournamentTheme::nextSpecId, &CurrentSlotsTournamentTheme::startTime,
        &CurrentSlotsTournamentTheme::unfinishedUntil>();
}

}
