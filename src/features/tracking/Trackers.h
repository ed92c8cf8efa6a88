#pragma once
#include "base/Numbers.h"
#include "doors/Tracking.h"

// External tracking services. This build has none of them.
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
class NullAdXService : public IAdXService { };

class INanigansService {
public:
    virtual ~INanigansService() = default;
    virtual void trackEvent(const std::string& /*userId*/, const std::string& /*type*/, const std::string& /*name*/,
        const std::string& /*value*/ = {})
    {
    }
};
class NullNanigansService : public INanigansService { };

class ITapstreamService {
public:
    virtual ~ITapstreamService() = default;
    virtual void create(const std::string& /*kesId*/) { }
};
class NullTapstreamService : public ITapstreamService { };

class IFiksuService {
public:
    virtual ~IFiksuService() = default;
    virtual void uploadRegistrationEvent() { }
    virtual void uploadPurchaseEvent(double /*price*/ = unset) { }
};
class NullFiksuService : public IFiksuService { };

// Follows testers of a version that isn't published yet.
class ITestFlightService {
public:
    virtual ~ITestFlightService() = default;
    virtual void passCheckPoint(const std::string& /*name*/) { }
    virtual void log(const std::string& /*text*/) { }
};
class TestFlightService : public ITestFlightService { };

}
