#include "records/FreeChipSpec.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

void dataModel::ChipAmountData::describe(Describe<ChipAmountData>& c)
{
    c.fields<&ChipAmountData::base, &ChipAmountData::levelBonus>();
}

namespace dataModel::spec {

Ref<const ChipAmountData> FreeChipSpec::getChipAmount(model::IGameSpecs& specs, std::string_view name)
{
    const auto spec = specs.getSpec<FreeChipSpec>(1);
    const auto* amount = spec ? spec->chipAmount.find(name) : nullptr;
    return amount ? *amount : nullptr;
}

void FreeChipSpec::describe(Describe<FreeChipSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&FreeChipSpec::chipDripMinutes, &FreeChipSpec::chipDripIPadPromoMinutes, &FreeChipSpec::chipAmount>();
}

}
