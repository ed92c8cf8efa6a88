#pragma once
#include "data/Json.h"
#include <ostream>

// How a failed comparison shows values.
inline void PrintTo(const Value& value, std::ostream* out)
{
    *out << (value.kind() == Value::Kind::Undefined ? "undefined" : json::write(value));
}
