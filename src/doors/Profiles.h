#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>
#include <string>
#include <string_view>

namespace dataModel {
struct LeaderboardsResponse;
struct PlayerIdentity;
}

namespace service {

// Loads profiles and leaderboards from the game server, and opens each in a dialog when the answer arrives.
class IStatsService {
public:
    virtual ~IStatsService() = default;
    // Does nothing while a modal popup is open, unless `force` is set.
    virtual void getPlayerProfile(const std::string& userId, bool force = false, const std::string& tab = "profile") = 0;
    virtual void getMovers(const std::string& gameType = {}) = 0; // empty: the game that is played now
};

// Leaderboards of the poker tournaments at a table.
class ILeaderboardsService {
public:
    virtual ~ILeaderboardsService() = default;
    virtual void getLeaderboards(const std::string& playerId, int32_t specId) = 0;
    Signal<const dataModel::LeaderboardsResponse&> onLeaderboardsServiceSignal{"LeaderboardsService_onLeaderboardsServiceSignal"};
};

}

namespace view {

// "MutePlayerView" and "ReportPlayerView": a list of the players at the table. `chosen` is selected and comes first; it may be
// null.
using MakeTablePlayersView = std::function<Ref<display::DisplayObject>(const dataModel::PlayerIdentity* chosen)>;

}
