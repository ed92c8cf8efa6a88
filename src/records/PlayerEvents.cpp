#include "records/PlayerEvents.h"
#include "reflect/Describe.h"

namespace dataModel::event::playerEvents {

void PurchaseComplete::describe(Describe<PurchaseComplete>& c)
{
    using T = PurchaseComplete;
    c.base<PlayerEvent>();
    c.fields<&T::productId, &T::amount, &T::chipsForFriends, &T::isGift>();
}

void BustOutBonus::describe(Describe<BustOutBonus>& c)
{
    using T = BustOutBonus;
    c.base<PlayerEvent>();
    c.fields<&T::chipBalance, &T::packageBonuses>();
}

void BustOut::describe(Describe<BustOut>& c)
{
    c.base<BustOutBonus>();
}

void OneProductSale::describe(Describe<OneProductSale>& c)
{
    using T = OneProductSale;
    c.base<PlayerEvent>();
    c.fields<&T::packageSpecId, &T::oldAmount, &T::newAmount, &T::packageBonus>();
}

void ThirdPartyIncentiveGrant::describe(Describe<ThirdPartyIncentiveGrant>& c)
{
    using T = ThirdPartyIncentiveGrant;
    c.base<PlayerEvent>();
    c.fields<&T::amount, &T::currency, &T::title>();
}

void PlayerLimitEvent::describe(Describe<PlayerLimitEvent>& c)
{
    c.base<PlayerEvent>();
    c.field<&PlayerLimitEvent::reason>();
}

void LevelUpPlayerEvent::describe(Describe<LevelUpPlayerEvent>& c)
{
    using T = LevelUpPlayerEvent;
    c.base<PlayerEvent>();
    c.fields<&T::level, &T::giftOffer>();
}

void MissionProgressPlayerEvent::describe(Describe<MissionProgressPlayerEvent>& c)
{
    c.base<PlayerEvent>();
    c.field<&MissionProgressPlayerEvent::missionState>().family("dataModel.mission").elseDeclared();
}

void NewMissionEvent::describe(Describe<NewMissionEvent>& c)
{
    using T = NewMissionEvent;
    c.base<PlayerEvent>();
    c.field<&T::specId>();
    c.field<&T::state>().family("dataModel.mission").elseDeclared();
}

void QuestUpdate::describe(Describe<QuestUpdate>& c)
{
    using T = QuestUpdate;
    c.base<PlayerEvent>();
    c.fields<&T::id, &T::type, &T::rewards, &T::questState>();
    c.field<&T::state>().family("dataModel.quest.condition");
    c.field<&T::pendingReward>().family("dataModel").elseDeclared();
}

void TicketAcquired::describe(Describe<TicketAcquired>& c)
{
    c.base<PlayerEvent>();
    c.field<&TicketAcquired::themeId>();
}

void TicketUsed::describe(Describe<TicketUsed>& c)
{
    c.base<PlayerEvent>();
    c.field<&TicketUsed::themeId>();
}

void PendingRewardNotification::describe(Describe<PendingRewardNotification>& c)
{
    c.base<PlayerEvent>();
    c.field<&PendingRewardNotification::pendingReward>().family("dataModel").elseDeclared();
}

void ObtainedCollectible::describe(Describe<ObtainedCollectible>& c)
{
    using T = ObtainedCollectible;
    c.base<PlayerEvent>();
    c.fields<&T::sender, &T::earnedTime, &T::specId, &T::completeCollectionSpecId>();
}

void ObtainedCollection::describe(Describe<ObtainedCollection>& c)
{
    using T = ObtainedCollection;
    c.base<PlayerEvent>();
    c.fields<&T::sender, &T::earnedTime, &T::specId, &T::amount, &T::signedData>();
}

void MysteryChestGranted::describe(Describe<MysteryChestGranted>& c)
{
    c.base<PlayerEvent>();
    c.field<&MysteryChestGranted::chest>();
}

void BegEvent::describe(Describe<BegEvent>& c)
{
    c.base<PlayerEvent>();
    c.field<&BegEvent::beggar>();
}

void DirectMessage::describe(Describe<DirectMessage>& c)
{
    using T = DirectMessage;
    c.base<PlayerEvent>();
    c.fields<&T::sender, &T::message>();
}

void DrinkKingEvent::describe(Describe<DrinkKingEvent>& c)
{
    using T = DrinkKingEvent;
    c.base<PlayerEvent>();
    c.fields<&T::specId, &T::king>();
}

void SocialSpinsCollectionEvent::describe(Describe<SocialSpinsCollectionEvent>& c)
{
    using T = SocialSpinsCollectionEvent;
    c.base<PlayerEvent>();
    c.fields<&T::specId, &T::socialSpinDonors>();
}

void BigWin::describe(Describe<BigWin>& c)
{
    using T = BigWin;
    c.base<PlayerEvent>();
    c.fields<&T::sender, &T::specId, &T::amount>();
}

void JackpotWin::describe(Describe<JackpotWin>& c)
{
    using T = JackpotWin;
    c.base<PlayerEvent>();
    c.fields<&T::sender, &T::specId, &T::amount, &T::winTime>();
}

void MoversListChange::describe(Describe<MoversListChange>& c)
{
    using T = MoversListChange;
    c.base<PlayerEvent>();
    c.fields<&T::sender, &T::time, &T::lastMoversIndex, &T::nextMoversIndex, &T::game>();
    c.field<&T::pendingReward>().family("dataModel").elseDeclared();
}

void CrossPromoClaimEvent::describe(Describe<CrossPromoClaimEvent>& c)
{
    using T = CrossPromoClaimEvent;
    c.base<PlayerEvent>();
    c.fields<&T::crossPromoSpecId, &T::action>();
}

}
