#pragma once
#include "doors/Tracking.h"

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

}
