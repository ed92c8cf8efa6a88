#include "records/BaseSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

Value BaseSpec::plainFields() const
{
    Value fields = Value::map();
    for (const Field& field : exactClass().fields()) {
        if ((field.type().isPlain() || field.type().kind == Type::Choice) && field.isReadable())
            fields.set(field.name(), field.get(*this));
    }
    return fields;
}

void BaseSpec::describe(Describe<BaseSpec>& c)
{
    using T = BaseSpec;
    c.fields<&T::id, &T::minimumClientVersion>();
}

}
