#include "base/Dictionary.h"
#include "base/Error.h"
#include "data/Amf.h"
#include "support/Printing.h"
#include <gtest/gtest.h>

namespace {

// The format of both packs of the game: an index, followed by separately encoded values.
struct Pack {
    ByteWriter index, values;

    Bytes join(int32_t count)
    {
        ByteWriter file;
        file.i32(int32_t(index.position()) + 8);
        file.i32(count);
        file.bytes(index.take());
        file.bytes(values.take());
        return file.take();
    }
};

}

TEST(Packs, ALayoutPackIsReadByItsIndex)
{
    const std::pair<const char*, Value> layouts[] = {
        {"dialogs/shopDialog.json", Value::map({{"controls", Value::list({Value::map({{"_type", "ZAZButton"}, {"x", 10}})})}})},
        {"slots/é/layout.json", Value::map({{"extends", "dialogs/shopDialog.json"}})},
    };
    Pack pack;
    for (const auto& [name, layout] : layouts) {
        pack.index.text16(name);
        pack.index.i32(int32_t(pack.values.position()));
        pack.index.i32(0);
        pack.values.bytes(amf::write(layout));
    }
    const Bytes file = pack.join(2);

    ByteReader index(file);
    const int32_t indexEnd = index.i32();
    Dictionary<std::string, size_t> places;
    for (int32_t count = index.i32(); count > 0; --count) {
        std::string name = index.text16();
        places[name] = size_t(indexEnd + index.i32());
        index.i32();
    }
    EXPECT_EQ(index.position(), size_t(indexEnd));
    for (const auto& [name, layout] : layouts) {
        ASSERT_TRUE(places.has(name));
        ByteReader reader(file, *places.find(name));
        EXPECT_EQ(amf::read(reader), layout);
    }
}

TEST(Packs, StaticDataAreReadByTypeAndId)
{
    Pack pack;
    for (const char* type : {"com.casino.LevelSpec", "com.casino.DrinkSpec"}) {
        pack.index.text16(type);
        pack.index.i32(3);
        for (uint32_t id : {1u, 7u, 4000000000u}) {
            size_t place = pack.values.position();
            pack.values.bytes(amf::write(Value::map({{"id", id}, {"of", type}})));
            pack.index.i64(id);
            pack.index.i32(int32_t(place));
            pack.index.i32(int32_t(pack.values.position() - place));
        }
    }
    const Bytes file = pack.join(2);

    ByteReader index(file);
    const int32_t indexEnd = index.i32();
    for (int32_t types = index.i32(); types > 0; --types) {
        std::string type = index.text16();
        for (int32_t count = index.i32(); count > 0; --count) {
            auto id = uint32_t(index.i64());
            size_t place = size_t(indexEnd + index.i32()), length = size_t(index.i32());
            ByteReader spec(file.slice(place, length));
            EXPECT_EQ(amf::read(spec), Value::map({{"id", id}, {"of", type}}));
            EXPECT_EQ(spec.remaining(), 0u);
        }
    }
}

TEST(Bytes, AreNeverReadBeyondTheirEnd)
{
    ByteWriter writer;
    writer.f64(-2.5);
    writer.u16(65535);
    EXPECT_THROW(writer.text16(std::string(65536, 'x')), std::logic_error);
    const Bytes bytes = writer.take();
    EXPECT_EQ(bytes.size(), 10u);
    EXPECT_THROW(bytes.slice(8, 3), DataError);
    EXPECT_THROW(bytes.slice(SIZE_MAX, 2), DataError);
    EXPECT_THROW(ByteReader(bytes, 11), DataError);
    ByteReader reader(bytes);
    EXPECT_EQ(reader.f64(), -2.5);
    EXPECT_THROW(reader.text16(), DataError) << "65535 bytes announced";
    EXPECT_THROW(reader.u8(), DataError);
}
