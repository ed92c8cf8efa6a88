#pragma once
#include "records/PendingReward.h"
#include "view/BaseDialog2View.h"

namespace view {

// Shows the reward from the link that opened the game.
class AppLinkDialogView : public BaseDialog2View {
public:
    explicit AppLinkDialogView(Ref<const dataModel::AppLinkPendingReward> reward)
        : BaseDialog2View("AppLinkDialogLayout.json")
        , reward(std::move(reward))
    {
        _showActivity = false;
    }

    const Ref<const dataModel::AppLinkPendingReward> reward;
};

}
