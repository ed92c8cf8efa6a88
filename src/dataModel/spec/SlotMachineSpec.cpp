#include "dataModel/spec/SlotMachineSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void SlotMachineSpec::describe(Describe<SlotMachineSpec>& c)
{
    using T = SlotMachineSpec;
    c.base<BaseSpec>();
    c.fields<&T::minLevel, &T::releaseDate, &T::mapTickets, &T::tournament>();
}

}
