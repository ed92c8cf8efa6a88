#include "celebrations/GiftPopup.h"
#include "base/Log.h"
#include "doors/Drinks.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZImage.h"
#include "view/BaseView.h"

namespace view {

using dataModel::GrantableGeneric;
using ui::controls::AnimatedDisplayObjectContainer;
using util::i18n::Translation;

namespace {

AnimatedDisplayObjectContainer* popupOf(const BaseView& frame)
{
    return frame.getControl<AnimatedDisplayObjectContainer>("SocialGiftingPopup", true);
}

}

bool showGiftPopup(const BaseView& frame, const dataModel::social::GiftOffer* offer, const model::IDrinksModel* drinks)
{
    if (!offer || offer->recipients.empty() || offer->rewards.empty() || !offer->rewards[0])
        return false;
    auto* popup = popupOf(frame);
    if (!popup) {
        log(Level::DEBUG, "SocialGiftingPopup control not found, skipping giftOffer thing");
        return false;
    }
    const GrantableGeneric& reward = *offer->rewards[0];
    std::string title, description;
    const char* icon;
    if (reward.grantType() == GrantableGeneric::DRINK_CLASS) {
        const auto drink = drinks ? drinks->getSpec(toInt32(reward.specId)) : nullptr;
        icon = drink ? "drinkToShow" : "";
        if (auto* image = frame.getZAZImage("drinkToShow", true); image && drink)
            image->setImageUrl(drink->iconName);
        title = drink ? drink->name.get() : "";
    } else if (reward.grantType() == GrantableGeneric::SOCIAL_SPIN_CLASS) {
        icon = "socialSpinsIcon";
        title = Translation::get("Social", "rewardTitle_SocialSpins");
        description = Translation::get("Social", "rewardDesc_SocialSpins", {reward.quantity});
    } else if (reward.grantType() == GrantableGeneric::TOURNAMENT_ENTRY_CLASS) {
        icon = "tournamentIcon";
        title = Translation::get("Social", "rewardTitle_TournamentEntry");
        description = Translation::get("Social", "rewardDesc_TournamentEntry", {reward.quantity});
    } else {
        return false;
    }

    for (const char* each : {"drinkToShow", "socialSpinsIcon", "tournamentIcon"})
        frame.setShownIfThere(each, each == std::string_view(icon));
    frame.writeIfThere("giftTitleLabel", title);
    frame.writeIfThere("giftDescriptionLabel", description);
    for (int i = 0; i < frame.getControlGroupLength("recipients"); ++i) {
        const bool isThere = size_t(i) < offer->recipients.size();
        frame.getControlFromGroup("recipients", i)->setVisible(isThere);
        if (auto* picture = frame.getFromGroup<ui::controls::ProfilePicBase>("profilePic", i); picture && isThere)
            picture->setPlayerId(offer->recipients[size_t(i)]);
    }
    popup->setVisible(true);
    popup->setTouchable(true);
    popup->play("Intro");
    return true;
}

void hideGiftPopup(const BaseView& frame)
{
    if (auto* popup = popupOf(frame); popup && popup->visible()) {
        popup->setTouchable(false); // a second click would send the gift twice
        popup->play("Outro");
    }
}

}
