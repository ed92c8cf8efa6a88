#pragma once
#include "doors/Celebrations.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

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

// Opens dialogs for rewards that shouldn't wait in the inbox.
class RewardNews : public Scoped {
public:
    void show(const dataModel::PlayerSubscriptionPendingReward&);
    void show(const dataModel::MissionPendingReward&); // also ends the mission; only daily missions open a dialog

private:
    void open(const Ref<const dataModel::MissionPendingReward>&, bool isMaster);

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
};

}
