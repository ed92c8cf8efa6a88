#pragma once
#include <cstdint>

namespace amf {

enum Marker : uint8_t {
    Undefined,
    Null,
    False,
    True,
    Integer,
    Double,
    String,
    XmlDocument,
    Date,
    Array,
    Object,
    Xml,
    ByteArray,
    IntVector,
    UintVector,
    DoubleVector,
    ObjectVector,
    Dictionary
};

}
