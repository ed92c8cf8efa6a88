#pragma once
#include "records/GrantableGeneric.h"
#include "records/PlayerIdentity.h"
#include "records/Response.h"

namespace dataModel::social {

// A gift that the server lets the player give.
struct GiftingOpportunity : Record {
    uint32_t id = 0, specId = 0;
    std::vector<Ref<const GrantableGeneric>> rewards; // dialogs show the first
    static void describe(Describe<GiftingOpportunity>&);
};

// A friend's plea, or friends to give something to.
struct GiftOffer : GiftingOpportunity {
    Ref<const PlayerIdentity> gifter; // of a plea: who asks
    std::string customMessage, customImage;
    std::vector<Ref<const PlayerIdentity>> recipients;
    bool isSignificant() const { return !rewards.empty() && !recipients.empty(); }
    static void describe(Describe<GiftOffer>&);
};

// A gift that has arrived.
struct SocialGift : Record {
    Date timestamp; // when it was sent
    std::vector<Ref<const GrantableGeneric>> rewards;
    std::string customMessage, customImage;
    uint32_t specId = 0;
    std::string from, to; // players
    static void describe(Describe<SocialGift>&);
};

// Those of the last days, as the server remembers them. The others are players, by their ids.
struct SocialGiftReceive : SocialGift {
    std::string sender;
    static void describe(Describe<SocialGiftReceive>&);
};
struct SocialGiftSend : SocialGift {
    std::string receiver;
    static void describe(Describe<SocialGiftSend>&);
};

// A gift on its way.
class SendGiftData {
public:
    static constexpr const char *GIFT_TYPE_DRINK = "DRINK", *GIFT_TYPE_CHIPS = "CHIPS", *GIFT_TYPE_PURCHASE = "IN_GAME_GIFT";
    using Ids = std::optional<std::vector<std::string>>; // of those who get something of it; none: nobody was asked
    explicit SendGiftData(uint32_t giftOfferId = 0, Ids acceptedIds = {}) // answering that offer
        : _giftOfferId(giftOfferId)
        , _acceptedIds(std::move(acceptedIds))
    {
    }
    void setGift(std::string type, uint32_t specId, uint32_t quantity = 1);
    const std::string& giftType() const { return _giftType; }
    uint32_t giftId() const { return _specId; }
    uint32_t giftQuantity() const { return _quantity; }

    std::string recipientId, customMessage, customImage;
    double productId = unset; // of a purchase for a friend
    std::string purchaseCurrency; // these three stay with the client
    double purchaseAmount = unset;
    bool isInGameGiftPurchase = false;

    Value data() const; // what the server is told: only what is set

private:
    uint32_t _giftOfferId;
    Ids _acceptedIds;
    std::string _giftType;
    uint32_t _specId = 0, _quantity = 0;
};

struct SendGiftResponse : Response {
    std::string currency; // that was charged; empty: none
    double newBalance = unset;
    static void describe(Describe<SendGiftResponse>&);
};

}
