#include "records/CollectionSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void CollectibleSpec::describe(Describe<CollectibleSpec>& c)
{
    using T = CollectibleSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::image, &T::preferredCurrency, &T::purchaseOptions>();
}

std::string CompleteCollectionSpec::title() const
{
    if (name.hasBundle())
        return name.get();
    return util::i18n::Translation::get(bundleName(), name.isEmpty() ? generateKey("name") : name.source());
}

void CompleteCollectionSpec::describe(Describe<CompleteCollectionSpec>& c)
{
    using T = CompleteCollectionSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::collection, &T::initalRewardSpecId, &T::repeatRewardSpecId, &T::dailyRewardSpecId, &T::mainImage,
        &T::iconImage, &T::highlimit, &T::isBingo, &T::sortOrder, &T::feedId>();
}

}
