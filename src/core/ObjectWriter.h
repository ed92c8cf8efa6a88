#pragma once
#include "base/Value.h"

namespace util {

// The plain form of objects and of whatever holds them, for requests: the fields by their names, dates in milliseconds. What
// lies in a map brings the simple name of its class as "_type".
Value toObject(const Value&);

// The same as JSON that people can read: keys in alphabetical order, only what data can set and what differs from the defaults
// (a tree of the same shape). Objects name their class in full where it is not the declared one.
std::string toJsonString(const Value&, const Value& defaults = {});

}
