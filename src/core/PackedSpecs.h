#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace util {

// Writes all specs into one file, after an index by class and id. Each spec must contain "_type" and "id".
Bytes packSpecs(const Value& specs);

}
