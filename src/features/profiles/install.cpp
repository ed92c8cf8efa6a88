#include "Kernel.h"
#include "profiles/AchievementsView.h"
#include "profiles/FriendVisit.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/SitAndGoBoard.h"
#include "profiles/StatsService.h"

namespace features {

void installProfiles(Kernel& k)
{
    using namespace dataModel;
    k.classes.add<PlayerProfileResponse, StatsResponse, PlayerGameStats, SocialStateResponse, SocialState, RelationshipSummary,
        MoversResponse, AllMoversResponse, Movers, Mover, CasinoStats, PlayerToBucketType, spec::AchievementCategory>();
    k.injector.singleton<signals::SocialStateResponseSignal>();
    k.injector.bind<service::IStatsService, service::StatsService>();
    k.injector.singleton<model::FriendVisit>();
    view::offerProfiles(k);
    view::offerLeaderboard(k);
    view::offerTablePlayers(k);
    view::offerSitAndGoBoard(k);
}

}
