#pragma once
#include "kit/ListSource.h"

namespace kit {

// Data give a list its items as a plain list, or as a source that somebody has made.
inline Ref<ListSource> listItems(const Value& given)
{
    return given.kind() == Value::Kind::List ? Ref<ListSource>(make<ListCollection>(given)) : given.as<ListSource>();
}

}
