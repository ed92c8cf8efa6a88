#pragma once
#include "kit/ListSource.h"

namespace kit {

// Data give the items of a list as a plain list or as a ListSource.
inline Ref<ListSource> listItems(const Value& given)
{
    return given.kind() == Value::Kind::List ? Ref<ListSource>(make<ListCollection>(given)) : given.as<ListSource>();
}

}
