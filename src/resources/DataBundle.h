#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace resources {

// Many files in one, by their paths.
class DataBundle : public Object {
public:
    static Bytes inflated(const Bytes& file); // as it is, if it isn't compressed
    static Ref<const DataBundle> fromByteArray(const Bytes& inflated); // DataError for anything else

    bool hasEntry(std::string_view name) const { return _index.has(name); }
    Bytes getEntry(std::string_view name) const { return _index[name].bytes(); } // empty without one

private:
    Value _index;
};

}
