#include "records/SharedSpecs.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

std::vector<Ref<const RewardSetSpec>> RewardSetSpec::getRewardSetSpecs(model::IGameSpecs& specs)
{
    return specs.getSpecs<RewardSetSpec>();
}

Ref<const RewardSetSpec> RewardSetSpec::getRewardSetSpec(model::IGameSpecs& specs, int32_t id)
{
    return specs.getSpec<RewardSetSpec>(id);
}

void RewardSetSpec::describe(Describe<RewardSetSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&RewardSetSpec::rewards, &RewardSetSpec::canWinComment>();
}

void BaseTheme::describe(Describe<BaseTheme>& c)
{
    using T = BaseTheme;
    c.base<BaseSpec>();
    c.fields<&T::codeName, &T::description, &T::isLockable>();
}

Ref<const Theme> Theme::getByName(std::string_view codeName, model::IGameSpecs& specs)
{
    for (const auto& theme : specs.getSpecs<Theme>()) {
        if (theme->codeName == codeName)
            return theme;
    }
    return nullptr;
}

void Theme::describe(Describe<Theme>& c)
{
    using T = Theme;
    c.base<BaseTheme>();
    c.fields<&T::theme, &T::travelTitle, &T::travelDescription, &T::categoryDescription, &T::travelTextColor, &T::botProfileId>();
}

double CurrencyPurchasableSpec::price() const
{
    const double* price = purchaseOptions.find(preferredCurrency);
    return price ? *price : 0;
}

void CurrencyPurchasableSpec::describe(Describe<CurrencyPurchasableSpec>& c)
{
    using T = CurrencyPurchasableSpec;
    c.base<BaseSpec>();
    c.fields<&T::iconName, &T::feedIcon, &T::name, &T::preferredCurrency, &T::purchaseOptions>();
}

void PackageSpec::describe(Describe<PackageSpec>& c)
{
    using T = PackageSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::currency, &T::priceTier, &T::externalSpecId, &T::imageUrls>();
}

void EmailCampaignSpec::describe(Describe<EmailCampaignSpec>& c)
{
    using T = EmailCampaignSpec;
    c.base<BaseSpec>();
    c.fields<&T::startDate, &T::endDate, &T::audienceType, &T::emailTemplate, &T::emailSubject, &T::reward, &T::priority,
        &T::validDurationDays, &T::numClaimsAllowed>();
}

}
