#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace resources {

// Many files in one, by their paths.
class DataBundle : public Object {
public:
    // Compressed or not. DataError for anything else.
    static Ref<const DataBundle> fromByteArray(const Bytes&);

    bool hasEntry(std::string_view name) const { return _index.has(name); }
    Bytes getEntry(std::string_view name) const { return _index[name].bytes(); } // empty without one

private:
    Value _index;
};

}
