#include "records/CrossPromoSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void CrossPromoIncentiveSpec::describe(Describe<CrossPromoIncentiveSpec>& c)
{
    using T = CrossPromoIncentiveSpec;
    c.fields<&T::rewardAmount, &T::rewardType, &T::rewardSpine, &T::rewardMessage, &T::claimLimit>();
}

void CrossPromoVariantSpec::describe(Describe<CrossPromoVariantSpec>& c)
{
    using T = CrossPromoVariantSpec;
    c.fields<&T::spine, &T::image, &T::message, &T::heroSpine, &T::heroImage, &T::inboxImage, &T::inboxTitle, &T::inboxSubtitle,
        &T::incentives>();
}

void CrossPromoSpec::describe(Describe<CrossPromoSpec>& c)
{
    using T = CrossPromoSpec;
    c.base<BaseSpec>();
    c.fields<&T::campaignName, &T::title, &T::allowRecentPayers, &T::allowNewPlayers, &T::clickURL, &T::impressionURL,
        &T::supportedPlatforms, &T::variants>();
}

}
