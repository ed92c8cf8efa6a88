#include "core/PackedSpecs.h"
#include "data/Amf.h"

Bytes util::packSpecs(const Value& specs)
{
    struct Entry {
        uint32_t id;
        size_t offset, length;
    };
    std::vector<std::pair<std::string, std::vector<Entry>>> types; // in the order of their first spec
    ByteWriter values;
    for (const Value& spec : specs.items()) {
        const std::string type = spec["_type"].toText();
        auto known = std::ranges::find(types, type, [](const auto& row) -> const std::string& { return row.first; });
        if (known == types.end())
            known = types.insert(known, {type, {}});
        const size_t offset = values.position();
        values.bytes(amf::write(spec));
        known->second.push_back({spec["id"].toUint32(), offset, values.position() - offset});
    }

    ByteWriter index;
    index.i32(int32_t(types.size()));
    for (const auto& [type, entries] : types) {
        index.text16(type);
        index.i32(int32_t(entries.size()));
        for (const Entry& entry : entries) {
            index.i64(entry.id);
            index.i32(int32_t(entry.offset));
            index.i32(int32_t(entry.length));
        }
    }
    ByteWriter file;
    file.i32(int32_t(index.position()) + 4);
    file.bytes(index.take());
    file.bytes(values.take());
    return file.take();
}
