#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace dataModel {
struct PlayerSubscriptionPendingReward;
}
namespace device {
class NativeLog;
}
namespace model {
class PlayerModel;
}
namespace service {
class IPlayerService;
}
namespace view {
class PopupManager;
}

namespace model {

// Shows the first daily reward of a subscription that the player has just bought.
class DailySubscriptionPoller : public Scoped {
public:
    Ref<const dataModel::PlayerSubscriptionPendingReward> checkForSubscriptions() const; // null: it isn't in his record yet
    void waitForPlayerService(int32_t packageSpecId); // loads his record, and then shows it
    void show(int32_t packageSpecId) const;

private:
    Inject<device::NativeLog> _log;
    Inject<PlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

}
