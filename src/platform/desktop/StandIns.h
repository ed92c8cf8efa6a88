#pragma once

class Injector;

namespace device {

// Stand-ins for services that a phone has and a desktop lacks. A build for a phone installs the real ones instead.
void installAds(Injector&);
void installAttribution(Injector&);
void installBilling(Injector&);
void installOfferWall(Injector&);
void installPush(Injector&);
void installSocialNetwork(Injector&);

void openMailbox(Injector&); // from now on e-mails are shown to the player

}
