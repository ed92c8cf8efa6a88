#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>
#include <string>
#include <string_view>

namespace dataModel {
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

}

namespace view {

// Lists who sits at the player's table, that one first and chosen, if any: "MutePlayerView", "ReportPlayerView".
using MakeTablePlayersView = std::function<Ref<display::DisplayObject>(const dataModel::PlayerIdentity* chosen)>;

}
