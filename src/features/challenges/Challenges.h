#pragma once

class Kernel;

namespace view {

void offerDailyChallenge(Kernel&);
void offerMissionPopup(Kernel&);
void offerDailySubscription(Kernel&);

}
