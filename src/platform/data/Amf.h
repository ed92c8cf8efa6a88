#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

// AMF3, the binary format of the server's values.
namespace amf {

// Reads one value, which has its own reference tables. An object's class name becomes its key "_type", unless the object has that
// key itself. The server's collections become lists. DataError if the data are broken, refer to themselves or are too large.
Value read(ByteReader&);

// `className` names the class of a map. Values that hold an Object are written as null.
Bytes write(const Value&, std::string_view className = {});

}
