#pragma once

class Kernel;

namespace view {

// Offers between two activities, the messages of the day, and what comes with a link. Behind sharing, popups and navigation.
void installInterstitials(Kernel&);

}
