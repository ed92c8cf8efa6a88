#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

// AMF3, the server's binary form of the same values.
namespace amf {

// One value with reference tables of its own. The class name of an object becomes its "_type" unless the object brings one;
// the server's collections read as the lists they wrap. DataError for what is broken, refers to itself, or is too large.
Value read(ByteReader&);

// A map may carry the name of a class. Objects, which no data hold, are written as null.
Bytes write(const Value&, std::string_view className = {});

}
