#include "machines/PaytableEntry.h"
#include "machines/PickBonus.h"
#include "machines/SlotMachineSpec.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::spec {

int PaytableEntry::countWildables(const SlotMachineSpec& spec) const
{
    return int(std::ranges::count_if(symbols, [&](int32_t id) {
        const Symbol* symbol = spec.getSymbol(id);
        return symbol && symbol->wildable;
    }));
}

bool PaytableEntry::hasPickBonusGame() const
{
    return pays<slots::PickBonusGame>();
}

void PaytableMatch::describe(Describe<PaytableMatch>& c)
{
    c.field<&PaytableMatch::when>().family("dataModel.slots.match");
    c.fields<&PaytableMatch::pay, &PaytableMatch::trigger>();
}

void PaytableEntry::describe(Describe<PaytableEntry>& c)
{
    using T = PaytableEntry;
    c.fields<&T::name, &T::pay, &T::payoutWagerType, &T::match, &T::symbols, &T::multiplier>();
    c.field<&T::when>().family("dataModel.slots.match");
    c.field<&T::payouts>().family("dataModel.slots");
}

}
