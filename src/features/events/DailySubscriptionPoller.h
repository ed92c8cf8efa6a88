#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace dataModel {
struct PlayerSubscriptionPendingReward;
}
namespace model {
class PlayerModel;
}
namespace service {
class IPlayerService;
}
namespace signals {
struct NativeLogSignal;
}
namespace view {
class PopupManager;
}

namespace model {

// Shows the first daily reward of a subscription that the player has just bought.
class DailySubscriptionPoller : public Scoped {
public:
    Ref<const dataModel::PlayerSubscriptionPendingReward> checkForSubscriptions() const; // null: it isn't in the record yet
    void waitForPlayerService(int32_t packageSpecId); // loads the record, and then shows the reward
    void show(int32_t packageSpecId) const;

private:
    Inject<signals::NativeLogSignal> _nativeLog;
    Inject<PlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

}
