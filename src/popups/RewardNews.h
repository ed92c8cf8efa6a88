#pragma once
#include "doors/Celebrations.h"
#include "records/PendingReward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <set>

namespace model {
class IGameSpecs;
class LoginModel;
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
    bool hasShown(const dataModel::MissionPendingReward& reward) const { return _shown.contains(reward.created.milliseconds); }

protected:
    void postConstruct() override;

private:
    void open(const Ref<const dataModel::MissionPendingReward>&, bool isMaster);

    std::set<double> _shown; // when these missions were completed

    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
};

}
