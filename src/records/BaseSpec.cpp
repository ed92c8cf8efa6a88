#include "records/BaseSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void BaseSpec::describe(Describe<BaseSpec>& c)
{
    using T = BaseSpec;
    c.fields<&T::id, &T::minimumClientVersion>();
}

}
