#pragma once
#include "wiring/Inject.h"

namespace dataModel {
struct MissionPendingReward;
struct PlayerSubscriptionPendingReward;
}
namespace model {
class IGameSpecs;
class PlayerModel;
}
namespace view {
class PopupManager;
}

namespace command::event {

// Rewards that the player does not have to look for in the inbox.
class RewardNews : public Object {
public:
    void show(const dataModel::PlayerSubscriptionPendingReward&);
    void show(const dataModel::MissionPendingReward&); // the mission is over; only those of the day are shown

private:
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

}
