#pragma once
#include "base/Error.h"

namespace util {

// An error that the makers' reports count by a name of its own instead of that of its class.
inline std::exception_ptr namedError(const std::string& name, Value details)
{
    details.set("errorname", name);
    return std::make_exception_ptr(Error(name, std::move(details)));
}

}
