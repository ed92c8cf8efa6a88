#include "popups/GenericFloaterData.h"
#include "reflect/Describe.h"

namespace dataModel {

namespace {

const GrantableGeneric* firstOf(const std::vector<Ref<const GrantableGeneric>>& rewards)
{
    return rewards.empty() ? nullptr : rewards[0].get();
}

}

void GenericFloaterData::finish()
{
    finishSignal.dispatch();
    std::exchange(_finished, {})();
}

const SocialGiftPendingReward* GenericFloaterData::socialGift() const
{
    return dynamic_cast<const SocialGiftPendingReward*>(pendingReward.get());
}

const PlayerIdentity* GenericFloaterData::sender() const
{
    if (giftOffer && giftOffer->gifter)
        return giftOffer->gifter.get();
    return socialGift() ? socialGift()->sender.get() : nullptr;
}

std::string GenericFloaterData::senderImageUrl() const
{
    if (giftOffer && giftOffer->gifter && giftOffer->gifter->hasImageUrl())
        return giftOffer->gifter->imageUrl;
    return socialGift() && socialGift()->sender ? socialGift()->sender->imageUrl : "";
}

std::string GenericFloaterData::senderName() const
{
    return sender() ? sender()->firstName() : "";
}

uint32_t GenericFloaterData::socialGiftSpecId() const
{
    if (giftOffer)
        return giftOffer->specId;
    return socialGift() && socialGift()->gift ? socialGift()->gift->specId : 0;
}

const GrantableGeneric* GenericFloaterData::reward() const
{
    if (giftOffer)
        return firstOf(giftOffer->rewards);
    return socialGift() && socialGift()->gift ? firstOf(socialGift()->gift->rewards) : nullptr;
}

bool GenericFloaterData::isCustom() const
{
    return socialGift() && socialGift()->gift && !socialGift()->gift->customMessage.empty();
}

bool GenericFloaterData::isFromKestrimo() const
{
    return dynamic_cast<const FreeChipDripPendingReward*>(pendingReward.get())
        || (socialGift() && socialGift()->sender && socialGift()->sender->isBot());
}

// Rewards that float

std::string SocialGiftPendingReward::toString() const
{
    return PendingReward::toString() + " " + (sender ? sender->userId : "Admin");
}

bool SocialGiftPendingReward::equals(const PendingReward& other) const
{
    auto reward = dynamic_cast<const SocialGiftPendingReward*>(&other);
    return reward && sender && reward->sender && sender->userId == reward->sender->userId && gift && reward->gift
        && gift->timestamp.isSet() && gift->timestamp == reward->gift->timestamp;
}

Ref<GenericFloaterData> SocialGiftPendingReward::getFloaterData() const
{
    auto floater = make<GenericFloaterData>();
    floater->pendingReward = this;
    return floater;
}

Ref<GenericFloaterData> FreeChipDripPendingReward::getFloaterData() const
{
    auto floater = make<GenericFloaterData>();
    floater->pendingReward = this;
    const bool hasKeys = rewards.size() >= 2 && rewards[1];
    floater->giftDesc.emplace(hasKeys ? "{Social.received_free_chips_and_keys}" : "{Social.received_free_chips}");
    floater->giftDescData.emplace_back(firstOf(rewards) ? rewards[0]->amount : 0);
    if (hasKeys)
        floater->giftDescData.emplace_back(std::max<int64_t>(rewards[1]->amount, 1));
    return floater;
}

void SocialGiftPendingReward::describe(Describe<SocialGiftPendingReward>& c)
{
    c.base<PendingReward>();
    c.fields<&SocialGiftPendingReward::gift, &SocialGiftPendingReward::sender>();
}

void FreeChipDripPendingReward::describe(Describe<FreeChipDripPendingReward>& c)
{
    c.base<PendingReward>();
    c.field<&FreeChipDripPendingReward::rewards>();
}

}
