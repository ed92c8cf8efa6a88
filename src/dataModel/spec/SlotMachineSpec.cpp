#include "dataModel/spec/SlotMachineSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

int32_t SlotMachineSpec::getMaxBet() const
{
    int32_t most = 0;
    for (const auto& [level, bets] : validLineBetsByLevel)
        most = bets.empty() ? most : std::max(most, bets.back());
    return most;
}

void SlotMachineSpec::describe(Describe<SlotMachineSpec>& c)
{
    using T = SlotMachineSpec;
    c.base<BaseSpec>();
    c.fields<&T::minLevel, &T::releaseDate, &T::mapTickets, &T::tournament, &T::paylines, &T::validLineBetsByLevel>();
}

}
