#pragma once
#include "doors/Profiles.h"
#include "records/LeaderboardsResponse.h"
#include "server/BaseService.h"

class Kernel;

namespace service {

class LeaderboardsService : public BaseService, public ILeaderboardsService {
public:
    void getLeaderboards(const std::string& playerId, int32_t specId) override;

private:
    void arrived(const dataModel::LeaderboardsResponse& answer) { onLeaderboardsServiceSignal.dispatch(answer); }
};

}

namespace view {

void offerSitAndGoBoard(Kernel&);

}
