#pragma once
#include "records/GiftOffer.h"
#include "records/PendingReward.h"
#include "texts/Translation.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace dataModel {

struct SocialGiftPendingReward;

// What drifts across the screen to bring the player a reward, or a friend's plea for a gift.
class GenericFloaterData : public Scoped, public IDataModel {
public:
    static constexpr const char* STAR = "starFloaterLayout.json";
    explicit GenericFloaterData(std::string viewLayoutUrl = STAR)
        : viewLayoutUrl(std::move(viewLayoutUrl))
    {
    }
    const std::string viewLayoutUrl;

    Ref<const PendingReward> pendingReward;
    Ref<const social::GiftOffer> giftOffer; // the plea; it counts before the reward
    std::optional<social::SendGiftData> sendGiftData; // the answer to it
    std::optional<util::i18n::Translation> giftDesc; // for its dialog, with these arguments
    std::vector<Value> giftDescData;

    // Once it has gone, whichever way: on its own, or with the dialog that it opened.
    BaseSignal finishSignal{"GenericFloaterData_finishSignal"};
    // Who sets a function takes care of the reward: it does not go into the inbox.
    template <class F> void whenFinished(F function) { _finished = bind(std::move(function)); }
    bool isCaredFor() const { return bool(_finished); }
    void finish();

    const SocialGiftPendingReward* socialGift() const; // none for other rewards
    const PlayerIdentity* sender() const; // who asks or gives; none: the game
    std::string senderImageUrl() const;
    const GrantableGeneric* reward() const; // the first one
    bool isBeg() const { return bool(giftOffer); }

private:
    Callback<> _finished;
};

// Rewards that do not wait in the inbox until the player looks there.
class IFloatablePendingReward {
public:
    virtual ~IFloatablePendingReward() = default;
    virtual Ref<GenericFloaterData> getFloaterData() const = 0;
};

// A gift of another player.
struct SocialGiftPendingReward : PendingReward, IFloatablePendingReward {
    Ref<const social::SocialGift> gift;
    Ref<const PlayerIdentity> sender;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.social.SocialGiftPendingReward"; }
    std::string toString() const override;
    bool equals(const PendingReward&) const override;
    Ref<GenericFloaterData> getFloaterData() const override;
    static void describe(Describe<SocialGiftPendingReward>&);
};

// Free chips that the house keeps for the player.
struct FreeChipDripPendingReward : PendingReward, IFloatablePendingReward {
    std::vector<Ref<const GrantableGeneric>> rewards; // chips, and maybe keys
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.FreeChipDripPendingReward"; }
    Ref<GenericFloaterData> getFloaterData() const override;
    static void describe(Describe<FreeChipDripPendingReward>&);
};

}
