#include "poker/controls/Neighbours.h"
#include "doors/Profiles.h"
#include "gifts/CustomBuyDialog.h"
#include "gifts/GiftSelector.h"
#include "poker/PokerTableModel.h"
#include "view/PopupManager.h"

namespace mediator {

using dataModel::social::SendGiftData;
constexpr view::PopupSettings atOnce{.queueable = false};

void Neighbours::postConstruct()
{
    Scoped::postConstruct();
    listen(_table.talk.showProfileSignal, &Neighbours::showProfile);
    listen(_table.talk.sendGiftSignal, &Neighbours::chooseGift);
}

void Neighbours::showProfile(int seat)
{
    const auto* player = _model->getPlayerAtSeat(seat);
    if (player && _profiles)
        _profiles->getPlayerProfile(player->userId, true);
}

void Neighbours::chooseGift(int seat)
{
    _recipient = _model->getPlayerAtSeat(seat);
    if (!_recipient)
        return;
    SendGiftData gift;
    gift.recipientId = _recipient->userId;
    auto selector = make<view::GiftSelectorView>(std::move(gift));
    listenOnce(selector->giftSelectedSignal, &Neighbours::chosen);
    _popups->addPopup(selector, atOnce);
}

void Neighbours::chosen(const SendGiftData& gift)
{
    if (gift.giftId() == 0 || !_recipient)
        return;
    auto dialog = make<view::CustomBuyDialogView>(
        gift, *_recipient, bind([this](const SendGiftData& decided) { _gifts->send(decided); }));
    dialog->showUpgradeButton = false;
    _popups->addPopup(dialog, atOnce);
}

}
