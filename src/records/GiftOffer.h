#pragma once
#include "records/GrantableGeneric.h"
#include "records/PlayerIdentity.h"
#include "records/Response.h"

namespace dataModel {

// A friend who can get this gift now.
struct GiftableFriend : PlayerSummary {
    std::string giftType;
    static void describe(Describe<GiftableFriend>&);
};

}

namespace dataModel::social {

// An offer of the server to give something to friends.
struct GiftingOpportunity : Record {
    uint32_t id = 0, specId = 0;
    std::vector<Ref<const GrantableGeneric>> rewards; // dialogs show the first
    static void describe(Describe<GiftingOpportunity>&);
};

// A friend's request for a gift, or an offer to give friends something.
struct GiftOffer : GiftingOpportunity {
    Ref<const PlayerIdentity> gifter; // the friend who asks; null for an offer
    std::string customMessage, customImage;
    std::vector<Ref<const PlayerIdentity>> recipients;
    static bool IsSignificant(const GiftOffer* offer) // false: there is nothing to give, or nobody to give it to
    {
        return offer && !offer->rewards.empty() && !offer->recipients.empty();
    }
    static void describe(Describe<GiftOffer>&);
};

// A gift that the player has received or sent.
struct SocialGift : Record {
    Date timestamp; // when it was sent
    std::vector<Ref<const GrantableGeneric>> rewards;
    std::string customMessage, customImage;
    uint32_t specId = 0;
    std::string from, to; // ids of the players
    static void describe(Describe<SocialGift>&);
};

// A gift of the last days, as the server lists it. `sender` and `receiver` are ids of players.
struct SocialGiftReceive : SocialGift {
    std::string sender;
    static void describe(Describe<SocialGiftReceive>&);
};
struct SocialGiftSend : SocialGift {
    std::string receiver;
    static void describe(Describe<SocialGiftSend>&);
};

// A gift that the player sends.
class SendGiftData {
public:
    static constexpr const char *GIFT_TYPE_DRINK = "DRINK", *GIFT_TYPE_CHIPS = "CHIPS", *GIFT_TYPE_PURCHASE = "IN_GAME_GIFT";
    using Ids = std::optional<std::vector<std::string>>; // ids of the recipients; none: the offer had no choice of recipients
    explicit SendGiftData(uint32_t giftOfferId = 0, Ids acceptedIds = {}) // giftOfferId: the offer that this gift answers
        : _giftOfferId(giftOfferId)
        , _acceptedIds(std::move(acceptedIds))
    {
    }
    void setGift(std::string type, uint32_t specId, uint32_t quantity = 1);
    const std::string& giftType() const { return _giftType; }
    uint32_t giftId() const { return _specId; }
    uint32_t giftQuantity() const { return _quantity; }

    std::string recipientId, customMessage, customImage;
    double productId = unset; // product that is bought for a friend
    std::string purchaseCurrency; // this field and the next two aren't sent to the server
    double purchaseAmount = unset;
    bool isInGameGiftPurchase = false;

    Value data() const; // the request's fields, without those that are unset

private:
    uint32_t _giftOfferId;
    Ids _acceptedIds;
    std::string _giftType;
    uint32_t _specId = 0, _quantity = 0;
};

struct SendGiftResponse : Response {
    std::string currency; // currency of the price that was charged; empty: free
    double newBalance = unset;
    static void describe(Describe<SendGiftResponse>&);
};

}
