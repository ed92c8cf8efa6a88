#include "offers/AppLinkDialogViewMediator.h"
#include "base/Numbers.h"
#include "doors/Drinks.h"
#include "doors/Sharing.h"
#include "doors/Slots.h"
#include "player/PlayerModel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace mediator {

using dataModel::GrantableGeneric;
using util::i18n::Translation;

void AppLinkDialogViewMediator::registerListeners()
{
    addButtonListeners("acceptButton", &AppLinkDialogViewMediator::accept);
}

void AppLinkDialogViewMediator::layoutComplete()
{
    const GrantableGeneric& grant = *view().reward->grantable;
    if (grant._type == GrantableGeneric::DRINK_CLASS)
        showDrink(grant);
    else if (grant._type == GrantableGeneric::CHIPS_CLASS)
        show("Common/ChipsIconSimplified", "{UI.AppLink_Chips_Reward}", grant.amount);
    else if (grant._type == GrantableGeneric::SOCIAL_SPIN_CLASS)
        show("Common/SocialSpinsSymbolsStacked",
            grant.spins > 1 ? "{UI.AppLink_Social_Spins_Reward}" : "{UI.AppLink_Social_Spin_Reward}", grant.spins);
    else if (grant._type == GrantableGeneric::TOURNAMENT_ENTRY_CLASS)
        show("Common/TournamentCoin",
            grant.amount > 1 ? "{UI.AppLink_Tournament_Entries_Reward}" : "{UI.AppLink_Tournament_Entry_Reward}", grant.amount);
}

void AppLinkDialogViewMediator::show(const char* textureId, const char* text, const Value& number)
{
    layout().skinControl("rewardImage", textureId);
    if (auto* label = getLocLabel("rewardLabel")) {
        label->setTranslation(Translation(text));
        label->setData({number});
    }
}

void AppLinkDialogViewMediator::showDrink(const GrantableGeneric& grant)
{
    const auto drink = _drinks ? _drinks->getSpec(toInt32(grant.specId)) : nullptr;
    if (!drink)
        return;
    setShown("rewardImage", false);
    if (auto* picture = getControl<ui::controls::ZAZImage>("drinkRewardImage"))
        picture->setImageUrl(drink->iconName);
    if (auto* label = getLocLabel("rewardLabel")) {
        label->setTranslation(grant.quantity > 1 ? Translation("{UI.AppLink_Drinks_Reward}") : drink->name);
        if (grant.quantity > 1)
            label->setData({grant.quantity, drink->name.get()});
    }
}

// The reward may have been accepted in another dialog or in the inbox.
void AppLinkDialogViewMediator::accept()
{
    const auto& waiting = player->pendingRewards;
    if (std::ranges::any_of(waiting, [this](const auto& reward) { return reward && reward->equals(*view().reward); }))
        claim();
    onCloseClick();
}

void AppLinkDialogViewMediator::claim()
{
    const dataModel::AppLinkPendingReward& reward = *view().reward;
    _viral->acceptPendingReward(reward);
    player->removePendingReward(reward);
    if (reward.grantable->_type != GrantableGeneric::SOCIAL_SPIN_CLASS)
        return;
    if (_slotsBank) {
        _slotsBank->incrementSocialSpinCount(toInt32(reward.grantable->specId), reward.grantable->quantity);
        _slotsBank->onUpdateSocialSpinCount.dispatch();
    }
    _refreshLobby->dispatch();
}

}
