#include "base/Bytes.h"
#include "base/Numbers.h"
#include "base/Value.h"
#include "support/Printing.h"
#include <gtest/gtest.h>

namespace {

using Kind = Value::Kind;

struct Player : Record {
    int32_t chips = 0;
};
struct Bot : Player { };

Value bytesOf(const char* text)
{
    return Bytes(std::string(text));
}

// Treats two NaNs as equal.
void expectNumber(double expected, double actual, const std::string& of)
{
    EXPECT_TRUE(expected == actual || (std::isnan(expected) && std::isnan(actual))) << of << " gave " << actual;
}

Value mapOf(int count)
{
    Value map;
    for (int i = 0; i < count; ++i)
        map.set("key" + std::to_string(i), i);
    return map;
}

std::string keysOf(const Value& map)
{
    std::string keys;
    for (const auto& [key, value] : map.entries())
        keys.append(key).append(" ");
    return keys;
}

}

TEST(Value, ConvertsByOneTable)
{
    const struct {
        Value value;
        double number;
        bool truth;
        const char* text;
    } cases[] = {
        {{}, unset, false, "undefined"},
        {nullptr, 0, false, "null"},
        {true, 1, true, "true"},
        {false, 0, false, "false"},
        {0, 0, false, "0"},
        {-0., 0, false, "0"},
        {unset, unset, false, "NaN"},
        {-1.5, -1.5, true, "-1.5"},
        {1 / 0., 1 / 0., true, "Infinity"},
        {-1 / 0., -1 / 0., true, "-Infinity"},
        {uint64_t(1) << 53, 9007199254740992, true, "9007199254740992"},
        {"", 0, false, ""},
        {" \t", 0, true, " \t"},
        {"false", unset, true, "false"},
        {" -12.5e1 ", -125, true, " -12.5e1 "},
        {"a text that is too long to lie inside", unset, true, "a text that is too long to lie inside"},
        {Date{1346840430000}, 1346840430000, true, "2012-09-05T10:20:30.000Z"},
        {Value::list(), 0, true, ""},
        {Value::list({7}), 7, true, "7"},
        {Value::list({1, nullptr, "x", Value(), Value::list({2, 3})}), unset, true, "1,,x,,2,3"},
        {bytesOf("12\xFF"), unset, true, "12\uFFFD"},
        {Value::map({{"a", 1}}), unset, true, "[object Object]"},
        {make<Player>(), unset, true, "[object Player]"},
    };
    for (const auto& [value, number, truth, text] : cases) {
        expectNumber(number, value.toNumber(), value.toText());
        EXPECT_EQ(value.truth(), truth) << value.toText();
        EXPECT_EQ(value.toText(), text);
    }
}

TEST(Value, WritingLeavesTheCopiesOfOthersAlone)
{
    Value answer = Value::map({{"player", Value::map({{"name", "Ann"}})}, {"reels", Value::list({1, 2})}});
    const Value kept = answer;
    Value player = answer["player"];
    player.set("name", "Bob");
    answer.set("player", player);
    Value reels = answer["reels"];
    reels.setAt(3, 4);
    answer.set("reels", std::move(reels));
    answer.remove("nothing");

    EXPECT_EQ(kept, Value::map({{"player", Value::map({{"name", "Ann"}})}, {"reels", Value::list({1, 2})}}));
    EXPECT_EQ(answer["player"]["name"], "Bob");
    EXPECT_EQ(answer["reels"], Value::list({1, 2, Value(), 4}));

    // Stores a map in itself, with a key from the map's own memory.
    Value map = Value::map({{"k", "n"}});
    for (int i = 0; i < 40; ++i)
        map.set(std::string(map.entries().back().key) + "x", map);
    map.set(map["k"].text(), map["k"]);
    EXPECT_EQ(map.size(), 42u);
    EXPECT_EQ(map["n"], "n");
}

TEST(Value, MapsKeepTheOrderOfTheirKeysAtAnySize)
{
    for (int count : {3, 12, 13, 14, 2000}) {
        Value map = mapOf(count);
        Value copy = map;
        EXPECT_EQ(map, copy);
        map.set("key1", "again");
        EXPECT_EQ(std::string_view(map.entries()[1].key), "key1") << "a later value takes the first place";
        map.remove("key0");
        EXPECT_EQ(map.size(), size_t(count) - 1);
        EXPECT_EQ(map.has("key0"), false);
        EXPECT_EQ(map["key1"], "again");
        for (int i = 2; i < count; ++i)
            ASSERT_EQ(map["key" + std::to_string(i)], i) << count;
        map.set("key0", 0);
        EXPECT_EQ(std::string_view(map.entries().back().key), "key0");
        map.set("key1", 1);
        EXPECT_EQ(map, copy) << "order does not count";
        while (map.size() > 0)
            map.remove(map.entries()[map.size() / 2].key);
        EXPECT_EQ(keysOf(map) + keysOf(mapOf(2)), "key0 key1 ");
    }
}

TEST(Value, AbsentThingsReadAsUndefinedAndWrongKindsAreBugs)
{
    const Value list = Value::list({1});
    EXPECT_EQ(list[1].kind(), Kind::Undefined);
    EXPECT_EQ(list["a"]["b"][3].kind(), Kind::Undefined);
    EXPECT_EQ(Value("5").numberOr(7), 7);
    EXPECT_EQ(Value(5).textOr("none"), "none");
    EXPECT_EQ(Value(1).flagOr(false), false);
    EXPECT_THROW(Value("text").set("key", 1), std::logic_error);
    EXPECT_THROW(Value::map().add(1), std::logic_error);
}

TEST(Value, HoldsObjectsAsWhatTheyAre)
{
    Ref<Bot> bot = make<Bot>();
    Value value = bot;
    EXPECT_EQ(value.as<Player>(), bot);
    EXPECT_EQ(Value(make<Player>()).as<Bot>(), nullptr);
    EXPECT_EQ(Value(Ref<Player>()).kind(), Kind::Null);
    EXPECT_EQ(Value(5).as<Player>(), nullptr);

    Ref<const Player> shared = bot;
    EXPECT_EQ(Value(shared).as<const Player>(), shared);
    EXPECT_EQ(Value(shared).as<Player>(), nullptr) << "what is read only stays so";
}

TEST(Value, LooseEqualityIsThatOfExpressions)
{
    const Value list = Value::list({1, 2}), player = make<Player>();
    const struct {
        Value left, right;
        bool isEqual;
    } cases[] = {
        {nullptr, Value(), true},
        {nullptr, 0, false},
        {Value(), false, false},
        {1, "1", true},
        {1, " 0x1 ", true},
        {"1", "01", false},
        {0, "", true},
        {true, 1, true},
        {true, "1", true},
        {true, "true", false},
        {unset, unset, false},
        {unset, "NaN", false},
        {list, list, true},
        {list, Value::list({1, 2}), false},
        {list, "1,2", true},
        {Value::list({5}), 5, true},
        {Value::list({1}), true, true},
        {Value::map({{"a", 1}}), "[object Object]", true},
        {player, player, true},
        {player, Value(make<Player>()), false},
        {Date{5}, Date{5}, true},
    };
    for (const auto& [left, right, isEqual] : cases) {
        EXPECT_EQ(left.looselyEquals(right), isEqual) << left.toText() << " == " << right.toText();
        EXPECT_EQ(right.looselyEquals(left), isEqual) << right.toText() << " == " << left.toText();
    }
    EXPECT_EQ(Value(unset), Value(unset)) << "by content NaN is itself";
    EXPECT_FALSE(Value(1) == Value("1"));
}
