#pragma once
#include "gifts/GiftDialog.h"

namespace view {

// To one player: a message, a gift, or both. It sends them itself, unless whoever opens it wants to.
class CustomBuyDialogView : public DialogFor<class CustomBuyDialog> {
public:
    using SendGiftData = dataModel::social::SendGiftData;
    CustomBuyDialogView(
        std::optional<SendGiftData> gift, const dataModel::PlayerIdentity& player, Callback<const SendGiftData&> send = {})
        : DialogFor("CustomBuyDialogView", giftDialogLayout)
        , sgd(std::move(gift))
        , player(&player)
        , sendGift(std::move(send))
    {
        _showActivity = false;
    }
    std::optional<SendGiftData> sgd; // none: only a message, for now
    const Ref<const dataModel::PlayerIdentity> player;
    const Callback<const SendGiftData&> sendGift;
    bool showUpgradeButton = true; // to another gift
};

}

namespace features {

void installCustomBuyDialog(Kernel&);

}
