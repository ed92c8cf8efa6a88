#pragma once
#include "gifts/GiftDialog.h"

namespace view {

// Sends a message, a gift, or both to one player. Without a `send` callback the dialog sends the gift itself.
class CustomBuyDialogView : public DialogFor<class CustomBuyDialogViewMediator> {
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
    std::optional<SendGiftData> sgd; // unset: only a message so far
    const Ref<const dataModel::PlayerIdentity> player;
    const Callback<const SendGiftData&> sendGift;
    bool showUpgradeButton = true; // the button that leads to the choice of a gift
};

}

namespace features {

void installCustomBuyDialog(Kernel&);

}
