#include "records/ViralSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void ViralRequestSpec::describe(Describe<ViralRequestSpec>& c)
{
    using T = ViralRequestSpec;
    c.base<BaseSpec>();
    c.fields<&T::requestType, &T::mfsTitle, &T::mfsSubtitle, &T::mfsBody, &T::mfsSendButton, &T::mfsFilter,
        &T::requestDialogTitle, &T::requestMessage, &T::acceptButtonText, &T::icon, &T::rewardType, &T::hoursBetweenSends,
        &T::validDurationDays, &T::giftSendLimitExperiment, &T::experimentVariable, &T::a2u>();
}

void FeedActionData::describe(Describe<FeedActionData>& c)
{
    c.fields<&FeedActionData::name, &FeedActionData::link>();
}

void ViralFeedSpec::describe(Describe<ViralFeedSpec>& c)
{
    using T = ViralFeedSpec;
    c.base<BaseSpec>();
    c.fields<&T::picture, &T::name, &T::caption, &T::description, &T::ref, &T::reward, &T::senderReward, &T::validDurationDays,
        &T::numClaimsAllowed, &T::hoursBetweenSends, &T::retired, &T::openGraphStoryName, &T::openGraphObjectName, &T::actions,
        &T::minutesBetweenShare, &T::pauseOnFacebook>();
}

void ViralDynamicFeedSpec::describe(Describe<ViralDynamicFeedSpec>& c)
{
    c.base<ViralFeedSpec>();
}

void BetaInviteSpec::describe(Describe<BetaInviteSpec>& c)
{
    using T = BetaInviteSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::params, &T::tags, &T::subject, &T::body>();
}

}
