#pragma once
#include "base/Value.h"
#include "data/Bytes.h"

namespace util {

// All specs in one file, behind an index by class and id. Each spec brings "_type" and "id".
Bytes packSpecs(const Value& specs);

}
