#pragma once
#include "device/Ads.h"
#include "wiring/Inject.h"

namespace service {

// The network that both kinds of ads come from. It is told once who asks.
class AdNetwork : public Object {
public:
    bool initialize(); // false: it was before
    device::Ads* operator->() const { return _ads.get(); }

private:
    bool _isInitialized = false;
    Inject<device::Ads> _ads;
    Inject<std::string> _key{"appLovinSdkKey"};
};

}
