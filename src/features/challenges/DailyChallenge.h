#pragma once
#include "challenges/MissionSpec.h"
#include "core/ProcessManager.h"
#include "doors/Challenges.h"
#include "records/PendingReward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace dataModel::mission {
struct MissionState;
}
namespace model {
class IGameSpecs;
class PlayerModel;
}
namespace service {
class IViralService;
}

namespace model {

// The missions of the day and their rewards. Both are part of the player's record; events of the server update them.
class DailyChallenge : public Scoped, public IDailyChallenge {
public:
    using MissionSpec = dataModel::spec::MissionSpec;
    using Missions = std::vector<Ref<const MissionSpec>>; // in the server's order
    struct Day {
        Missions open, completed;
        Ref<const dataModel::mission::MissionState> state; // its expiration is the end of the day; null if unknown
        int numCompleted = 0;
    };
    Day today() const; // also updates the progress in the MissionSpecs
    int numCompleted() const override { return today().numCompleted; }
    bool isOutdated(const Day&) const; // the player's record is older than the current missions
    bool isOfToday(const dataModel::MissionPendingReward&) const; // false for a mission that was finished before midnight
    bool isLastOfDay(const dataModel::MissionPendingReward&) const; // all missions of today are completed with it

    // Ends the missions whose rewards have arrived, up to the master mission, whose reward it returns if it is among them.
    Ref<const dataModel::MissionPendingReward> settle();
    void claim(const dataModel::PendingReward&, bool isAutomatic = false); // ignored if the reward was claimed already

private:
    Inject<IGameSpecs> _specs;
    Inject<PlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    InjectOptional<service::IViralService> _viral;
};

}
