#pragma once
#include "base/Callback.h"
#include "base/Value.h"
#include <string>

// Services of others that follow what players do. What the game tells each is fixed here; this build has none of them, and a
// tracker on its own does nothing.
namespace service {

class IAdXService {
public:
    virtual ~IAdXService() = default;
    virtual void reportAppOpen() { }
    virtual void reportAppResume() { }
    virtual void reportAppEvent(
        const std::string& /*event*/, const std::string& /*data*/ = {}, const std::string& /*currency*/ = {})
    {
    }
};

class INanigansService {
public:
    virtual ~INanigansService() = default;
    virtual void trackEvent(const std::string& /*userId*/, const std::string& /*type*/, const std::string& /*name*/,
        const std::string& /*value*/ = {})
    {
    }
};

class ITapstreamService {
public:
    virtual ~ITapstreamService() = default;
    virtual void create(const std::string& /*kesId*/) { }
};

class IFiksuService {
public:
    virtual ~IFiksuService() = default;
    virtual void uploadRegistrationEvent() { }
    virtual void uploadPurchaseEvent(double /*price*/) { }
};

// What may come along with an event.
struct TrackingOptions {
    Value optionalParams = {};
    Callback<> successCallback = {}, errorCallback = {};
};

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

}
