#pragma once
#include "challenges/MissionSpec.h"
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
namespace view {
class BaseView;
}

namespace model {

// What the day asks of the player, and what it pays. Both come with his record; the server's answers tell what changes.
class DailyChallenge : public Scoped, public IDailyChallenge {
public:
    using MissionSpec = dataModel::spec::MissionSpec;
    using Missions = std::vector<Ref<const MissionSpec>>; // in the server's order
    struct Day {
        Missions open, completed;
        Ref<const dataModel::mission::MissionState> state; // whose end is that of the day; none when nobody knows it
        int numCompleted = 0;
    };
    Day today() const; // each mission says from now on how far the player is with it
    int numCompleted() const override { return today().numCompleted; }
    bool isOutdated(const Day&) const; // the player's record is older than the missions that run now

    // Missions that are over as soon as their rewards are there. Gives that of the master mission, if it is among them.
    Ref<const dataModel::MissionPendingReward> settle();
    void claim(const dataModel::PendingReward&); // once, whoever asks

    // What the day's dialog and the popup of a mission both show.
    void showClub(view::BaseView&) const;
    void showRewards(view::BaseView&) const; // of the master mission
    void showProgress(view::BaseView&, int numCompleted) const;
    bool showTimeLeft(view::BaseView&, const Day&) const; // false: the day is over

private:
    double amountOf(const dataModel::GrantableGeneric&) const;

    Inject<IGameSpecs> _specs;
    Inject<PlayerModel> _player;
    InjectOptional<service::IViralService> _viral;
};

}
