#include "resources/DataBundle.h"
#include "base/Error.h"
#include "data/Amf.h"
#include "data/Zip.h"

namespace resources {

Bytes DataBundle::inflated(const Bytes& file)
{
    // the compression method in the first byte of compressed files; uncompressed bundles never begin with it
    constexpr uint8_t deflate = 8;
    return !file.isEmpty() && (file[0] & 15) == deflate ? zip::inflate(file) : file;
}

Ref<const DataBundle> DataBundle::fromByteArray(const Bytes& inflated)
{
    ByteReader reader(inflated);
    Value value = amf::read(reader);
    if (value["_type"] != Value("DataBundle") || value["index"].kind() != Value::Kind::Map)
        throw DataError("This is no data bundle.");
    // Copy each entry, so that a resource that keeps one doesn't keep the whole bundle in memory.
    Ref<DataBundle> bundle = make<DataBundle>();
    bundle->_index = Value::map({});
    for (const auto& [name, entry] : value["index"].entries()) {
        const Bytes file = entry.bytes();
        bundle->_index.set(name, Bytes(std::vector<uint8_t>(file.begin(), file.end())));
        bundle->_size += file.size();
    }
    return bundle;
}

}
