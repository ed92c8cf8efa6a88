#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace resources {

// Many files packed into one, by path.
class DataBundle : public Object {
public:
    static Bytes inflated(const Bytes& file); // uncompressed files are returned unchanged
    static Ref<const DataBundle> fromByteArray(const Bytes& inflated); // throws DataError if it isn't a bundle

    bool hasEntry(std::string_view name) const { return _index.has(name); }
    Bytes getEntry(std::string_view name) const { return _index[name].bytes(); } // empty if there is none

    size_t size() const { return _size; } // of all files, in bytes

private:
    Value _index;
    size_t _size = 0;
};

}
