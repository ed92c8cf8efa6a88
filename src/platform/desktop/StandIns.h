#pragma once

class Injector;

namespace device {

// What a phone brings and a desktop lacks. A build for a device with the real thing calls its own functions instead.
void installAds(Injector&);
void installAttribution(Injector&);
void installBilling(Injector&);
void installOfferWall(Injector&);
void installPush(Injector&);
void installSocialNetwork(Injector&);

}
