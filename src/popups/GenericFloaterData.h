#pragma once
#include "records/GiftOffer.h"
#include "records/PendingReward.h"
#include "texts/Translation.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace dataModel {

struct SocialGiftPendingReward;

// The content of a floater: a reward for the player, or a friend's request for a gift.
class GenericFloaterData : public Scoped, public IDataModel {
public:
    static constexpr const char* STAR = "starFloaterLayout.json";
    explicit GenericFloaterData(std::string viewLayoutUrl = STAR)
        : viewLayoutUrl(std::move(viewLayoutUrl))
    {
    }
    const std::string viewLayoutUrl;

    Ref<const PendingReward> pendingReward;
    Ref<const social::GiftOffer> giftOffer; // a friend's request; it takes precedence over the reward
    std::optional<social::SendGiftData> sendGiftData; // the gift that answers the request
    std::optional<util::i18n::Translation> giftDesc; // text for the floater's dialog, and its arguments
    std::vector<Value> giftDescData;

    // Dispatched when the floater is gone, or the dialog that it opened.
    BaseSignal finishSignal{"GenericFloaterData_finishSignal"};
    // Sets a function to call at the end. Its owner then handles the reward: it doesn't go to the inbox.
    template <class F> void whenFinished(F function) { _finished = bind(std::move(function)); }
    bool isCaredFor() const { return bool(_finished); }
    void finish();

    const SocialGiftPendingReward* socialGift() const; // null for other rewards
    const PlayerIdentity* sender() const; // who asks or gives; null: the game itself
    std::string senderImageUrl() const;
    std::string senderName() const;
    uint32_t socialGiftSpecId() const; // spec of the gift or of the requested one; 0 for other rewards
    const GrantableGeneric* reward() const; // the first one
    bool isBeg() const { return bool(giftOffer); }
    bool isCustom() const; // the sender has written a message
    bool isFromKestrimo() const; // a gift of the game itself

private:
    Callback<> _finished;
};

// Rewards that are also shown as floaters, not only in the inbox.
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

// Free chips that the server has saved for the player.
struct FreeChipDripPendingReward : PendingReward, IFloatablePendingReward {
    std::vector<Ref<const GrantableGeneric>> rewards; // chips, and possibly keys
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.FreeChipDripPendingReward"; }
    bool equals(const PendingReward& other) const override { return equalsAs<FreeChipDripPendingReward>(other); }
    Ref<GenericFloaterData> getFloaterData() const override;
    static void describe(Describe<FreeChipDripPendingReward>&);
};

}
