#pragma once
#include "wiring/Signal.h"
#include <optional>
#include <string>

namespace dataModel {

// A purchase that the server has credited.
struct TrackPurchaseData {
    std::string kesId, packageName; // player and product
    double packagePriceInCents = 0;
    std::string currencyISOCode;
    double packagePriceUSD = 0;
};

}

namespace signals {

struct TrackPurchaseSignal : Signal<const dataModel::TrackPurchaseData&> { };

}

namespace service {

// Knows which campaign has brought the player.
class IAdjustService {
public:
    virtual ~IAdjustService() = default;
    virtual std::optional<std::string> campaignName() const = 0;
    virtual void trackSocialInteraction() = 0;
    virtual void trackBet() = 0;
    virtual void trackPurchase(uint32_t amountInCents, const std::string& currencyCode) = 0;
};

}
