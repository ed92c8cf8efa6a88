#pragma once
#include "data/Json.h"
#include <ostream>

// Prints values in failed comparisons.
inline void PrintTo(const Value& value, std::ostream* out)
{
    *out << (value.kind() == Value::Kind::Undefined ? "undefined" : json::write(value));
}
