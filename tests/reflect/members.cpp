#include "base/Error.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"
#include "support/Printing.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

namespace cards {

enum class Direction : uint8_t { None, Horizontal, Vertical };

}

template <> inline constexpr auto Names<cards::Direction> = texts("none", "horizontal", "vertical");

namespace cards {

struct Seat : Record {
    int32_t id = 0;
    std::string player;
    static void describe(Describe<Seat>&);
};

struct DealerSeat : Seat {
    bool isOpen = false;
    static void describe(Describe<DealerSeat>&);
};

struct Interval {
    Interval() = default;
    explicit Interval(const Value& value)
        : from(value[0].toNumber())
        , to(value[1].toNumber())
    {
    }
    Value jsonValue() const { return Value::list({from, to}); }
    double from = 0, to = 0;
};

struct Table : Record {
    double stake = 7;
    int32_t round = 7;
    uint32_t chips = 7;
    int64_t pot = 7;
    bool isOpen = false;
    Color felt = 7;
    std::string name = "seven";
    Date opened{7};
    Direction direction = Direction::Vertical;
    Value settings = Value::map({{"a", 1}, {"b", Value::map({{"c", 2}})}});
    Bytes picture;
    const Class* view = nullptr;
    std::optional<double> limit;
    Interval bets;
    std::vector<int32_t> lines;
    std::vector<bool> flags;
    std::vector<Ref<const Seat>> seats;
    Dictionary<int32_t, double> odds;
    Dictionary<std::string, std::vector<std::string>> hints;
    static void describe(Describe<Table>&);
};

void Seat::describe(Describe<Seat>& c)
{
    c.fields<&Seat::id, &Seat::player>();
}

void DealerSeat::describe(Describe<DealerSeat>& c)
{
    c.base<Seat>();
    c.fields<&DealerSeat::isOpen>();
}

void Table::describe(Describe<Table>& c)
{
    using T = Table;
    c.fields<&T::stake, &T::round, &T::chips, &T::pot, &T::isOpen, &T::felt, &T::name, &T::opened, &T::direction, &T::settings>();
    c.fields<&T::picture, &T::limit, &T::bets, &T::lines, &T::flags, &T::seats, &T::odds, &T::hints>();
    c.field<&T::view>().family("cards");
}

}

namespace {

using cards::Table;

const Value undefined, null = nullptr, map = Value::map({{"x", 1}});

struct Case {
    const char* field;
    Value given;
    Value held; // expected value afterwards; undefined: unchanged
};

}

TEST(Members, TakeWhatDataGiveThem)
{
    TestKernel kernel;
    kernel.classes.add<cards::Seat>();
    const Value nan = unset;
    const Case cases[] = {
        {"stake", 2.5, 2.5},
        {"stake", " 0x10 ", 16},
        {"stake", true, 1},
        {"stake", "", 0},
        {"stake", "NaN", nan},
        {"stake", null, undefined},
        {"stake", "many", undefined},
        {"stake", map, undefined},
        {"round", 3.9, 3},
        {"round", 4294967301., 5},
        {"round", "12", 12},
        {"round", null, 0},
        {"round", "many", undefined},
        {"chips", -1, 4294967295.},
        {"pot", 1e30, 9223372036854775807.},
        {"pot", null, 0},
        {"isOpen", "false", true},
        {"isOpen", 0, false},
        {"isOpen", null, false},
        {"felt", "#00FF10", 0xFF10},
        {"felt", "0xFF0000", 0xFF0000},
        {"felt", null, undefined},
        {"felt", "red", undefined},
        {"name", 1.5, "1.5"},
        {"name", null, ""},
        {"name", Value::list({"one", "one"}), "one"},
        {"opened", 86400000., Date{86400000}},
        {"opened", "1970-01-02T00:00:00Z", Date{86400000}},
        {"opened", null, null},
        {"opened", "", undefined},
        {"opened", "soon", undefined},
        {"direction", "horizontal", "horizontal"},
        {"direction", "Horizontal", undefined},
        {"direction", 1, undefined},
        {"settings", Value::map({{"b", Value::map({{"d", 3}})}}),
            Value::map({{"a", 1}, {"b", Value::map({{"c", 2}, {"d", 3}})}})},
        {"settings", Value::list({1}), Value::list({1})},
        {"settings", null, null},
        {"picture", Bytes("abc"), Bytes("abc")},
        {"picture", 3, undefined},
        {"view", "anywhere.Seat", "cards.Seat"},
        {"view", "cards.Nobody", undefined},
        {"limit", 5, 5},
        {"limit", null, null},
        {"bets", Value::list({1, 2}), Value::list({1, 2})},
        {"bets", null, Value::list({0, 0})},
        {"lines", Value::list({1, "2", null, "x"}), Value::list({1, 2, 0, 0})},
        {"lines", 3, undefined},
        {"flags", Value::list({1, 0}), Value::list({true, false})},
        {"odds", Value::map({{"3", 0.5}, {"x", 1}, {"1", "2"}}), Value::map({{"3", 0.5}, {"1", 2}})},
        {"odds", Value::list({4, 5}), Value::map({{"0", 4}, {"1", 5}})},
        {"hints", Value::map({{"a", Value::list({1, "b"})}, {"b", 2}}), Value::map({{"a", Value::list({"1", "b"})}})},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(std::string(each.field) + " = " + each.given.toText());
        Ref<Table> table = make<Table>();
        PropertyRef property(table->exactClass(), each.field);
        const Value before = property.get(*table);
        const bool fits = each.held.kind() != Value::Kind::Undefined;
        EXPECT_EQ(property.set(*table, each.given), fits);
        EXPECT_EQ(property.get(*table), fits ? each.held : before);
    }
}
