#include "Kernel.h"
#include "challenges/Challenges.h"
#include "challenges/DailyControls.h"

namespace features {

void installChallenges(Kernel& k)
{
    k.classes.add<dataModel::spec::MissionSpec>();
    k.injector.bind<model::IDailyChallenge, model::DailyChallenge>();
    k.injector.singleton<view::DailyControls>();
    view::offerDailyChallenge(k);
    view::offerMissionPopup(k);
    view::offerDailySubscription(k);
}

}
