#pragma once
#include "base/Error.h"

namespace util {

// An error that reports list under its own name instead of its class name.
inline std::exception_ptr namedError(const std::string& name, Value details)
{
    details.set("errorname", name);
    return std::make_exception_ptr(Error(name, std::move(details)));
}

}
