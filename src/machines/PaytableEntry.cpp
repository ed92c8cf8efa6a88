#include "machines/PaytableEntry.h"
#include "machines/SlotMachineSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void PaytableEntry::describe(Describe<PaytableEntry>& c)
{
    using T = PaytableEntry;
    c.fields<&T::name, &T::pay, &T::payoutWagerType, &T::match, &T::symbols, &T::multiplier>();
    c.field<&T::when>().family("dataModel.slots.match");
    c.field<&T::payouts>().family("dataModel.slots");
}

}
