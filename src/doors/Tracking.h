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

struct TrackWithKesIdSignal : Signal<const std::string&> { }; // the player's id
struct TrackPurchaseSignal : Signal<const dataModel::TrackPurchaseData&> { };

}

namespace service {

// Advertising attribution: which campaign has brought the player to the game.
class IAdjustService {
public:
    virtual ~IAdjustService() = default;
    virtual std::optional<std::string> campaignName() const { return {}; }
    virtual void trackSocialInteraction() { }
    virtual void trackBet() { }
    virtual void trackPurchase(uint32_t /*amountInCents*/, const std::string& /*currencyCode*/) { }
};
class NullAdjustService : public IAdjustService { };

// Optional arguments of the tracking calls.
struct TrackingOptions {
    Value optionalParams = {};
    Callback<> successCallback = {}, errorCallback = {};
};

// Analytics.
class IKontagentService {
public:
    using Options = TrackingOptions;
    using Text = const std::string&;

    virtual ~IKontagentService() = default;
    virtual void applicationStart() { }
    virtual void sessionStart(Text /*playerId*/) { }
    virtual void sessionEnd(Text /*playerId*/) { }
    virtual void iapFail(Text /*playerId*/, Text /*packageName*/, int32_t /*value*/) { }
    virtual void iapSuccess(Text /*playerId*/, Text /*packageName*/, int32_t /*cents*/) { }
    virtual void enterTheme(Text /*playerId*/, Text /*themeName*/) { }
    virtual void exitTheme(Text /*playerId*/, Text /*themeName*/) { }
    virtual void trackInviteSent(double /*userId*/, Text /*recipientUserIds*/, Text /*uniqueTrackingTag*/, Options = {}) { }
    virtual void trackInviteResponse(Text /*uniqueTrackingTag*/, Options = {}) { }
    virtual void trackNotificationEmailSent(
        double /*userId*/, Text /*recipientUserIds*/, Text /*uniqueTrackingTag*/, Options = {})
    {
    }
    virtual void trackNotificationEmailResponse(Text /*uniqueTrackingTag*/, Options = {}) { }
    virtual void trackStreamPost(double /*userId*/, Text /*uniqueTrackingTag*/, Text /*type*/, Options = {}) { }
    virtual void trackStreamPostResponse(Text /*uniqueTrackingTag*/, Text /*type*/, Options = {}) { }
    virtual void trackEvent(double /*userId*/, Text /*eventName*/, Options = {}) { }
    virtual void trackApplicationAdded(double /*userId*/, Options = {}) { }
    virtual void trackApplicationRemoved(double /*userId*/, Options = {}) { }
    virtual void trackThirdPartyCommClick(Text /*type*/, Options = {}) { }
    virtual void trackPageRequest(double /*userId*/, Options = {}) { }
    virtual void trackUserInformation(double /*userId*/, Options = {}) { }
    virtual void trackGoalCount(double /*userId*/, Options = {}) { }
    virtual void trackRevenue(double /*userId*/, int32_t /*cents*/, Options = {}) { }
    virtual std::string genUniqueTrackingTag() { return {}; }
    virtual std::string genShortUniqueTrackingTag() { return {}; }
};
class NullKontagentService : public IKontagentService { };

}
