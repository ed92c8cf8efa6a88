#include "records/CrossPromoSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void CrossPromoIncentiveSpec::describe(Describe<CrossPromoIncentiveSpec>& c)
{
    c.fields<&CrossPromoIncentiveSpec::rewardAmount, &CrossPromoIncentiveSpec::rewardMessage>();
}

void CrossPromoVariantSpec::describe(Describe<CrossPromoVariantSpec>& c)
{
    c.field<&CrossPromoVariantSpec::incentives>();
}

void CrossPromoSpec::describe(Describe<CrossPromoSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&CrossPromoSpec::campaignName, &CrossPromoSpec::variants>();
}

}
