#include "records/GrantableGeneric.h"
#include "reflect/Describe.h"

namespace dataModel {

void GrantableGeneric::describe(Describe<GrantableGeneric>& c)
{
    using T = GrantableGeneric;
    c.fields<&T::_type, &T::_t, &T::specId, &T::quantity, &T::amount, &T::spins, &T::xp>();
}

}
