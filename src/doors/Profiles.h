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

// Profiles and leaderboards of the game server. Each opens in a dialog when its answer has come.
class IStatsService {
public:
    virtual ~IStatsService() = default;
    // Not while a modal popup is up, unless by force.
    virtual void getPlayerProfile(const std::string& userId, bool force = false, const std::string& tab = "profile") = 0;
    virtual void getMovers(const std::string& gameType = {}) = 0; // of the game that is played now
};

// The best at the poker tournaments for a table.
class ILeaderboardsService {
public:
    virtual ~ILeaderboardsService() = default;
    virtual void getLeaderboards(const std::string& playerId, int32_t specId) = 0;
    Signal<const dataModel::LeaderboardsResponse&> onLeaderboardsServiceSignal{"LeaderboardsService_onLeaderboardsServiceSignal"};
};

}

namespace view {

// Lists who sits at the player's table, that one first and chosen, if any: "MutePlayerView", "ReportPlayerView".
using MakeTablePlayersView = std::function<Ref<display::DisplayObject>(const dataModel::PlayerIdentity* chosen)>;

}
