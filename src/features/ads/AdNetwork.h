#pragma once
#include "device/Ads.h"
#include "wiring/Inject.h"

namespace service {

// The ad network for full-page ads and for videos. It must be started only once.
class AdNetwork : public Object {
public:
    bool initialize(); // returns false if it was started before
    device::Ads* operator->() const { return _ads.get(); }

private:
    bool _isInitialized = false;
    Inject<device::Ads> _ads;
    Inject<std::string> _key{"appLovinSdkKey"};
};

}
