#pragma once
#include "base/Value.h"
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

// Advertising attribution: which campaign has brought the player to the game.
class IAdjustService {
public:
    virtual ~IAdjustService() = default;
    virtual std::optional<std::string> campaignName() const = 0;
    virtual void trackSocialInteraction() = 0;
    virtual void trackBet() = 0;
    virtual void trackPurchase(uint32_t amountInCents, const std::string& currencyCode) = 0;
};

// Optional arguments of the tracking calls.
struct TrackingOptions {
    Value optionalParams = {};
    Callback<> successCallback = {}, errorCallback = {};
};

// Analytics. This base class ignores all calls.
class IKontagentService {
public:
    using Options = TrackingOptions;
    using Text = const std::string&;

    virtual ~IKontagentService() = default;
    virtual void applicationStart() { }
    virtual void sessionStart(Text /*playerId*/) { }
    virtual void sessionEnd(Text /*playerId*/) { }
    virtual void iapSuccess(Text /*playerId*/, Text /*packageName*/, int32_t /*cents*/) { }
    virtual void enterTheme(Text /*playerId*/, Text /*themeName*/) { }
    virtual void exitTheme(Text /*playerId*/, Text /*themeName*/) { }
    virtual void trackEvent(double /*userId*/, Text /*eventName*/, Options = {}) { }
    virtual void trackApplicationAdded(double /*userId*/, Options = {}) { }
    virtual void trackRevenue(double /*userId*/, int32_t /*cents*/, Options = {}) { }
};

}
