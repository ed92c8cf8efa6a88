#include "core/Serialization.h"
#include "base/Error.h"
#include "core/ObjectWriter.h"
#include "core/TimeUtil.h"
#include "data/Json.h"
#include "reflect/Describe.h"
#include "support/Printing.h"
#include "support/TestKernel.h"
#include <set>

namespace zoo {

struct Animal : Record {
    int32_t legs = 4;
    double weight = 1;
    std::string name;
    bool isTame = false;
    Ref<Animal> child;
    std::vector<std::string> foods;
    static void describe(Describe<Animal>& c)
    {
        using T = Animal;
        c.fields<&T::legs, &T::weight, &T::name, &T::isTame, &T::child, &T::foods>();
    }
};

struct Cage : Record {
    std::vector<Ref<const Animal>> animals; // elements can have subclasses
    std::vector<Ref<const Animal>> plain;
    Dictionary<int32_t, Ref<Animal>> byNumber;
    Ref<const Animal> guard;
    uint32_t color = 0;
    double size = unset;
    util::Interval open{"5-7"};
    Date built;
    Value notes;
    int doors() const { return 2; }
    static void describe(Describe<Cage>& c)
    {
        using T = Cage;
        c.field<&T::animals>().family("zoo.kinds");
        c.fields<&T::plain, &T::byNumber>();
        c.field<&T::guard>().family("zoo.kinds").typedBy("type").elseDeclared();
        c.field<&T::color>().writtenAs("String", 16);
        c.fields<&T::size, &T::open, &T::built, &T::notes>();
        c.readOnly<&T::doors>();
    }
};

struct Shape : Record {
    virtual double area() const = 0;
};
struct Square : Shape {
    double side = 2;
    double area() const override { return side * side; }
    static void describe(Describe<Square>& c) { c.field<&Square::side>(); }
};
struct Drawing : Record {
    Ref<const Shape> shape;
    static void describe(Describe<Drawing>& c) { c.field<&Drawing::shape>(); }
};

namespace kinds {
struct Cat : Animal {
    int32_t lives = 9;
    static void describe(Describe<Cat>& c)
    {
        c.base<Animal>();
        c.field<&Cat::lives>();
    }
};
struct Stone : Record {
    static void describe(Describe<Stone>&) { }
};
}

struct Dog : Animal {
    static void describe(Describe<Dog>& c) { c.base<Animal>(); }
};

}

namespace {

using namespace zoo;

class TypedData : public testing::Test {
protected:
    TypedData()
    {
        kernel.classes.add<Animal, Cage, Dog, Square, Drawing, kinds::Cat, kinds::Stone>();
        serializer.defaultPackages = {"zoo", "zoo.kinds"};
    }
    static std::string kindsOf(const std::vector<Ref<const Animal>>& animals)
    {
        std::string names;
        for (const auto& animal : animals)
            names += (animal ? std::string(animal->exactClass().simpleName()) : "none") + " ";
        return names;
    }

    TestKernel kernel;
    util::Serialization serializer{util::Serialization::Lenient};
};

}

TEST_F(TypedData, FindsTheClassesThatDataName)
{
    auto cage = serializer.fromObject<Cage>(json::read(R"({
        "animals": [{"_type": "com.house.Keeper$Cat", "lives": 7}, {"_type": "Stone"}, {"_type": "house.Dog"}, {"_type": "Cow"},
                    {"legs": 3}, null, 5],
        "plain": [{"_type": "house.Cat"}, {"_type": "zoo.kinds.Cat"}, {"_type": "zoo.kinds.Stone"}],
        "byNumber": {"3": {"legs": 2}},
        "guard": {"type": "Cow", "_type": "Cat", "legs": 5},
        "unknown": 1})"));
    EXPECT_EQ(kindsOf(cage->animals), "Cat Dog Animal ");
    EXPECT_EQ(static_cast<const kinds::Cat&>(*cage->animals[0]).lives, 7);
    EXPECT_EQ(kindsOf(cage->plain), "Animal Cat Animal ");
    EXPECT_EQ((*cage->byNumber.find(3))->legs, 2);
    EXPECT_EQ(cage->guard->exactClass().name(), "zoo.Animal");
    EXPECT_EQ(cage->guard->legs, 5);

    auto drawing = serializer.fromObject<Drawing>(json::read(R"({"shape": {"_type": "Square", "side": 3}})"));
    EXPECT_EQ(drawing->shape->area(), 9);

    const struct {
        const char* data;
        const char* package;
        const char* found;
    } cases[] = {{R"({"_type": "x.Cat"})", "", "zoo.kinds.Cat"}, {R"({"_type": "Cat"})", "zoo.kinds", "zoo.kinds.Cat"},
        {R"({"_type": "x.Stone"})", "", ""}, {R"({"legs": 1})", "", ""}, {"null", "", ""}};
    for (const auto& [data, package, found] : cases) {
        auto animal = serializer.fromNamed<Animal>(json::read(data), package);
        EXPECT_EQ(animal ? animal->exactClass().name() : "", found) << data;
    }
}

TEST_F(TypedData, PicksOneOfSeveralTexts)
{
    const Value data = json::read(R"({"name": ["Ruby", "Rosa", "Rita"]})");
    auto drawnNames = [&] {
        std::set<std::string> names;
        for (int i = 0; i < 100; ++i)
            names.insert(serializer.fromObject<Animal>(data)->name);
        return names;
    };
    EXPECT_EQ(drawnNames(), std::set<std::string>{"Ruby"}) << "nobody handed it chance";
    serializer.chance = &kernel.random;
    EXPECT_EQ(drawnNames(), (std::set<std::string>{"Ruby", "Rosa", "Rita"}));
}

TEST_F(TypedData, IsStrictOrLenient)
{
    const Value data = json::read(R"({"legs": 2, "name": "@", "weight": 5})");
    serializer.hooks.text = [](std::string_view) -> std::string { throw std::runtime_error("no such text"); };
    auto animal = serializer.fromObject<Animal>(data);
    EXPECT_EQ(animal->legs, 2);
    EXPECT_EQ(animal->weight, 1);
    serializer.strictness = util::Serialization::Strict;
    EXPECT_THROW(serializer.fromObject<Animal>(data), std::runtime_error);
    EXPECT_FALSE(serializer.current());

    try {
        serializer.fromObject<Cage>(json::read(R"({"guard": {"type": "a.Cow"}, "legs": 1})"));
        serializer.fromNamed<Animal>(json::read(R"({"_type": "a.Cow"})"), "zoo.kinds");
        FAIL();
    } catch (const DataError& error) {
        EXPECT_EQ(error.message(), "Could not find class \"zoo.kinds.Cow\" on client for \"a.Cow\"");
    }
}

TEST_F(TypedData, RefusesWhatIsTooDeep)
{
    Value deep = Value::map();
    for (int i = 0; i < 300; ++i)
        deep = Value::map({{"child", deep}, {"legs", i}});
    EXPECT_EQ(serializer.fromObject<Animal>(deep)->legs, 299);
    serializer.strictness = util::Serialization::Strict;
    EXPECT_THROW(serializer.fromObject<Animal>(deep), DataError);
}

TEST_F(TypedData, TakesTheFirstVariantThatDataBring)
{
    serializer.variants = {".phoneWide", ".phone", ".touch"};
    const struct {
        const char* data;
        int legs;
    } cases[] = {
        {R"({"legs": 1, "legs.touch": 2, "legs.phone": 3})", 3},
        {R"({"legs.phone": 3, "legs.touch": 2, "legs": 1})", 3},
        {R"({"legs": 1, "legs.touch": 2})", 2},
        {R"({"legs": 1, "legs.tablet": 5})", 1},
        {R"({"legs": 1, "legs.a.phone": 5})", 1},
        {R"({"legs.phone": 6, "name": "x"})", 6},
    };
    for (const auto& [data, legs] : cases)
        EXPECT_EQ(serializer.fromObject<Animal>(json::read(data))->legs, legs) << data;

    Value large = Value::map({{"legs", 7}});
    for (int i = 0; i < 99; ++i)
        large.set("key" + std::to_string(i), i);
    EXPECT_EQ(serializer.fromObject<Animal>(large)->legs, 7);
    large.set("legs.phone", 8);
    serializer.strictness = util::Serialization::Strict;
    EXPECT_THROW(serializer.fromObject<Animal>(large), DataError);
}

// Layouts use hooks to bind expressions to the members they fill, and to create some classes themselves.
TEST_F(TypedData, TellsHooksWhereTheyAre)
{
    std::vector<std::string> places;
    serializer.hooks.text = [&](std::string_view text) {
        const auto* place = serializer.current();
        places.push_back(static_cast<Animal&>(place->root).name + "/" + static_cast<Animal&>(place->target).name + "."
            + std::string(place->key) + "=" + json::write(place->value));
        return std::string(text);
    };
    serializer.addClassFactory(classOf<Animal>(), [] { return make<kinds::Cat>(); });
    auto mother = make<Animal>();
    mother->name = "mother";
    serializer.copyFields(json::read(R"({"child": {"name": "kitten", "foods": ["fish"]}, "name": "cat"})"), *mother);
    EXPECT_EQ(places,
        (std::vector<std::string>{"mother/.name=\"kitten\"", "mother/kitten.foods=[\"fish\"]", "mother/mother.name=\"cat\""}));
    EXPECT_EQ(mother->child->exactClass().simpleName(), "Cat");

    // An existing object is updated in place.
    Animal* kitten = mother->child.get();
    serializer.copyFields(json::read(R"({"child": {"legs": 3}})"), *mother);
    EXPECT_EQ(mother->child, kitten);
    EXPECT_EQ(kitten->legs, 3);
    EXPECT_EQ(kitten->name, "kitten");
}

TEST(PlainData, MergeKeyByKey)
{
    const Value base = json::read(R"({"a": {"x": 1, "y": [1, 2, 3]}, "b": 1, "c": {"z": 1}})");
    const Value over = json::read(R"({"a": {"y": [4], "x.phone": 2}, "b": {"q": 1}, "c": {}, "d": null})");
    EXPECT_EQ(util::merged(base, over),
        json::read(R"({"a": {"x": 1, "y": [4], "x.phone": 2}, "b": {"q": 1}, "c": {"z": 1}, "d": null})"));

    EXPECT_EQ(util::getAsPercent("12.5%"), 0.125);
    EXPECT_EQ(util::getAsPercent("%"), 0);
    for (const Value& other : {Value("50%%"), Value("abc%"), Value("50"), Value(50), Value()})
        EXPECT_FALSE(isSet(util::getAsPercent(other)));
}

TEST_F(TypedData, IsUndoneForRequests)
{
    auto cage = make<Cage>();
    auto cat = make<kinds::Cat>();
    cat->name = "Tom";
    cat->child = cat;
    cage->animals = {cat, make<Animal>()};
    cage->byNumber[10] = make<Dog>();
    cage->byNumber[9] = make<Animal>();
    cage->color = 255;
    cage->built = {86400000};
    cage->notes = Value::map({{"b", Value::map({{"x", 1}})}, {"a", nullptr}, {"B", true}});

    const Value plain = util::toObject(cage);
    EXPECT_FALSE(plain.has("_type"));
    EXPECT_EQ(plain["built"], 86400000);
    EXPECT_EQ(plain["open"], "5-7");
    EXPECT_EQ(plain["doors"], 2);
    EXPECT_EQ(plain["guard"], nullptr);
    EXPECT_EQ(plain["animals"][0]["name"], "Tom");
    EXPECT_EQ(plain["animals"][0]["child"], nullptr);
    EXPECT_FALSE(plain["animals"][0].has("_type"));
    EXPECT_EQ(plain["byNumber"]["10"]["_type"], "Dog");
    EXPECT_EQ(plain["notes"]["b"]["_type"], "Object");

    const Value defaults = json::read(R"({"byNumber": {"9": {"weight": 1, "legs": 3}}, "open": "5-7"})");
    EXPECT_EQ(util::toJsonString(cage, defaults), R"({
  "_type": "zoo.Cage",
  "animals": [
    {
      "_type": "Cat",
      "foods": [],
      "isTame": false,
      "legs": 4,
      "lives": 9,
      "name": "Tom",
      "weight": 1
    },
    {
      "foods": [],
      "isTame": false,
      "legs": 4,
      "name": "",
      "weight": 1
    }
  ],
  "built": 86400000,
  "byNumber": {
    "9": {
      "foods": [],
      "isTame": false,
      "legs": 4,
      "name": ""
    },
    "10": {
      "_type": "zoo.Dog",
      "foods": [],
      "isTame": false,
      "legs": 4,
      "name": "",
      "weight": 1
    }
  },
  "color": "0x000000ff",
  "notes": {
    "B": true,
    "b": {
      "x": 1
    }
  },
  "plain": []
})");

    cat->child = nullptr; // breaks the reference cycle

    Value row = Value::list({1, "a", nullptr, 0.5});
    EXPECT_EQ(util::toJsonString(row), "[1,\"a\",0.5]");
    while (row.size() < 12)
        row.add(7);
    EXPECT_TRUE(util::toJsonString(row).starts_with("[\n  1,\n  \"a\",\n"));
    EXPECT_EQ(util::toJsonString(nullptr), "\"null\"");
    EXPECT_EQ(util::toJsonString(Value::map()), "{}");
}
