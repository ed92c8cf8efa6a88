#pragma once
#include <string>
#include <string_view>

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
