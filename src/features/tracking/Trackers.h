#pragma once
#include "doors/Tracking.h"

// Interfaces of external tracking services. This build has none of them, and the base classes do nothing.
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

// Follows testers of a version that isn't published yet.
class ITestFlightService {
public:
    virtual ~ITestFlightService() = default;
    virtual void passCheckPoint(const std::string& /*name*/) { }
    virtual void log(const std::string& /*text*/) { }
};

class IFiksuService {
public:
    virtual ~IFiksuService() = default;
    virtual void uploadRegistrationEvent() { }
    virtual void uploadPurchaseEvent(double /*price*/) { }
};

}
