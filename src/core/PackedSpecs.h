#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace util {

// All specs in one file, behind an index by class and id. Each spec brings "_type" and "id".
Bytes packSpecs(const Value& specs);

}
