#pragma once
#include "base/Value.h"

namespace util {

// Converts objects, also within lists and maps, to plain data for requests: fields by name, dates in milliseconds. Objects and
// maps within a map also get "_type" with the simple name of their class.
Value toObject(const Value&);

// The same as readable JSON: keys in alphabetical order, only fields that data can set and that differ from `defaults` (a tree
// of the same shape). Objects name their class if it isn't the declared one; in full, unless its package is the field's family.
// writeReadOnlys adds the fields that data can't set.
std::string toJsonString(const Value&, const Value& defaults = {}, bool writeReadOnlys = false);

}
