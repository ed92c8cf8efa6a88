#include "records/LeaderboardsResponse.h"
#include "reflect/Describe.h"

namespace dataModel {

void PlayerRanking::describe(Describe<PlayerRanking>& c)
{
    using T = PlayerRanking;
    c.fields<&T::playerSummary, &T::scoreOrRank, &T::ranking, &T::theme>();
}

void LeaderboardsResponse::describe(Describe<LeaderboardsResponse>& c)
{
    using T = LeaderboardsResponse;
    c.base<Response>();
    c.fields<&T::relativeRank, &T::topHundred, &T::relative>();
}

}
