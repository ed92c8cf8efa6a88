#include "base/Error.h"
#include "base/Log.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"
#include "support/Printing.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

namespace toys {

struct Wheel : Record {
    double size = 1;
    static void describe(Describe<Wheel>&);
};

struct WoodenWheel : Wheel {
    std::string wood;
    static void describe(Describe<WoodenWheel>&);
};

struct Paint {
    explicit Paint(const Value& value)
        : name(value.toText())
    {
    }
    Paint() = default;
    std::string name;
};

class Car : public Object {
public:
    const Ref<Wheel>& spare() const { return _spare; }
    void setSpare(Ref<Wheel> wheel)
    {
        _spare = std::move(wheel);
        ++sparesSet;
    }
    Wheel& steering()
    {
        if (!_steering)
            _steering = make<Wheel>();
        return *_steering;
    }
    double speed() const { return _speed; }
    void setSpeed(double speed) { _speed = std::min(speed, 100.); }
    void setKey(std::string_view key) { heard.push_back("key " + std::string(key)); }
    double drive(double hours, const std::string& to, Wheel* with, Callback<>)
    {
        heard.push_back(to + (with ? " on wheels" : ""));
        return hours * _speed;
    }

    static void describe(Describe<Car>&);

    std::vector<Ref<Wheel>> wheels;
    Ref<const Wheel> sold;
    Ref<Car> trailer;
    std::vector<std::string> heard;
    int sparesSet = 0;

private:
    Ref<Wheel> _spare, _steering;
    double _speed = 0;
};

class Bus : public Car { };

struct Marked {
    virtual ~Marked() = default;
};
class MarkedBus : public Bus, public Marked {
public:
    static void describe(Describe<MarkedBus>& c)
    {
        c.base<Bus>();
        c.readOnly<&Bus::sparesSet>();
        c.property(
            "speed", [](const MarkedBus&) { return 50.; }, [](MarkedBus&, double) {});
        c.alias("Coach");
        c.alias("road.vehicles.Bus");
    }
};

class Garage : public Object {
protected:
    explicit Garage(int) { }
};

void Wheel::describe(Describe<Wheel>& c)
{
    c.fields<&Wheel::size>();
}

void WoodenWheel::describe(Describe<WoodenWheel>& c)
{
    c.base<Wheel>();
    c.fields<&WoodenWheel::wood>();
}

void Car::describe(Describe<Car>& c)
{
    using T = Car;
    c.field<&T::wheels>().family("toys");
    c.fields<&T::sold, &T::trailer>();
    c.property<&T::spare, &T::setSpare>();
    c.property<&T::speed, &T::setSpeed>();
    c.writeOnly<&T::setKey>("key");
    c.part<&T::steering>("steeringProperties");
    c.operation<&T::drive>();
    c.operation("honk", [](T& car, int32_t times) { car.heard.push_back("honk " + std::to_string(times)); });
}

}

namespace {

using namespace toys;

Value sized(double size)
{
    return Value::map({{"size", size}});
}

}

TEST(Objects, AreFilledWhereTheyAreUnlessTheyAreShared)
{
    Ref<Car> car = make<Car>();
    Typing typing;
    typing.fill(*car, Value::map({{"spare", sized(2)}, {"sold", sized(3)}, {"steeringProperties", sized(4)}, {"nobody", 1}}));
    Ref<Wheel> spare = car->spare();
    Ref<const Wheel> sold = car->sold;
    EXPECT_EQ(car->steering().size, 4);

    typing.fill(*car, Value::map({{"spare", sized(20)}, {"sold", sized(30)}, {"steeringProperties", nullptr}}));
    EXPECT_EQ(car->spare(), spare);
    EXPECT_EQ(spare->size, 20);
    EXPECT_EQ(car->sparesSet, 1) << "the setter learns of new objects only";
    EXPECT_EQ(sold->size, 3) << "who holds a record keeps it whole";
    EXPECT_EQ(car->sold->size, 30);
    EXPECT_EQ(car->steering().size, 4);

    Ref<WoodenWheel> wooden = make<WoodenWheel>();
    typing.fill(*car, Value::map({{"spare", wooden}, {"sold", make<Bus>()}, {"trailer", 5}}));
    EXPECT_EQ(car->spare(), wooden);
    EXPECT_EQ(car->sold->size, 30) << "a bus is no wheel";
    PropertyRef spareOf(Class::of<Car>(), "spare");
    EXPECT_FALSE(spareOf.set(*car, Value(Ref<const Wheel>(spare)))) << "what came read only is not handed on to be written";
    EXPECT_TRUE(spareOf.set(*car, nullptr));
    EXPECT_FALSE(car->spare());
}

TEST(Objects, OfDerivedClassesTakeOverWhatIsDescribed)
{
    const Class& bus = Class::of<Bus>();
    const Class& marked = Class::of<MarkedBus>();
    EXPECT_EQ(bus.name(), "toys.Bus");
    EXPECT_EQ(bus.printedName(), "toys::Bus");
    EXPECT_EQ(bus.base(), &Class::of<Car>());
    EXPECT_EQ(bus.fields().size(), Class::of<Car>().fields().size());
    EXPECT_TRUE(marked.isA<Marked>() && marked.isA<Car>() && marked.isA(bus) && !bus.isA<Marked>());
    EXPECT_EQ(marked.fields().size(), bus.fields().size() + 1) << "a field described anew keeps its place";

    Ref<Object> made = marked.make();
    PropertyRef speed(marked, "speed"), count(marked, "sparesSet"), key(marked, "key");
    speed.setNumber(*made, 7);
    EXPECT_EQ(speed.number(*made), 50);
    EXPECT_FALSE(count.set(*made, 3));
    EXPECT_EQ(count.number(*made), 0);
    EXPECT_TRUE(key.set(*made, "red"));
    EXPECT_EQ(key.get(*made).kind(), Value::Kind::Undefined);
    EXPECT_EQ(PropertyRef(marked, "heard").kind(), PropertyRef::None) << "what is not described cannot be touched";

    EXPECT_THROW(Class::of<Garage>().make(), DataError);
}

TEST(Objects, OperationsTakeArgumentsAsMembersTakeData)
{
    Ref<Car> car = make<Car>();
    car->setSpeed(50);
    auto call = [&](std::string_view name, std::vector<Value> arguments) {
        return car->exactClass().operation(name)->call(*car, arguments);
    };
    EXPECT_EQ(call("drive", {"2", "home", make<WoodenWheel>()}), 100);
    EXPECT_EQ(call("drive", {1}), 50);
    EXPECT_EQ(call("honk", {2.5, "and more"}), Value());
    EXPECT_EQ(call("drive", {1, "away", make<Car>()}), Value()) << "a car is no wheel";
    EXPECT_EQ(car->heard, (std::vector<std::string>{"home on wheels", "", "honk 2"}));
}

TEST(Objects, ValuesPassTheHooks)
{
    const Hooks hooks{
        .value = [](const Value& value) { return value == 1 ? Value("one") : value; },
        .text = [](std::string_view text) { return "<" + std::string(text) + ">"; },
        .number = [](std::string_view text) { return text == "(two)" ? 2 : unset; },
    };
    struct Everything : Record {
        double number = 7;
        bool flag = false;
        std::string text;
        Value anything;
        static void describe(Describe<Everything>& c)
        {
            c.fields<&Everything::number, &Everything::flag, &Everything::text, &Everything::anything>();
        }
    };
    const Value deep = Value::map({{"a", Value::list({1, "x", nullptr})}, {"b", true}});
    const struct {
        const char* field;
        Value given, held;
    } cases[] = {
        {"number", "(two)", 2},
        {"number", "(three)", 7},
        {"flag", "(two)", true},
        {"flag", "true", false},
        {"flag", "1", true},
        {"flag", 1, true},
        {"text", "x", "<x>"},
        {"text", 1, "1"},
        {"anything", deep, Value::map({{"a", Value::list({"one", "<x>", nullptr})}, {"b", true}})},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.field) + " = " + each.given.toText());
        Ref<Everything> object = make<Everything>();
        PropertyRef property(object->exactClass(), each.field);
        property.set(*object, each.given, hooks);
        EXPECT_EQ(property.get(*object), each.held);
    }
}

namespace {

// Like the game's reader of server data, creates the class that the data name.
class NamedTyping : public Typing {
    Ref<Object> object(const Value& map, const Class& declared, const Place& place) override
    {
        const DataRules& rules = place.field->rules();
        const Value& name = map[rules.typeKey];
        const Class* found = name.isNone() ? &declared : Kernel::current().classes.findIn(rules.family, name.text());
        return found ? Typing::object(map, *found, place) : nullptr;
    }
};

}

TEST(Objects, TheReaderOfDataChoosesTheirClasses)
{
    TestKernel kernel;
    kernel.classes.add<WoodenWheel, Car>();
    auto wheel = [](const char* type, double size) { return Value::map({{"_type", type}, {"size", size}, {"wood", "oak"}}); };
    Ref<Car> car = make<Car>();
    NamedTyping typing;
    typing.fill(*car,
        Value::map({{"wheels", Value::list({wheel("WoodenWheel", 1), wheel("Stone", 2), nullptr, wheel("Car", 3), sized(4)})}}));
    ASSERT_EQ(car->wheels.size(), 2u) << "what is nothing, has an unknown class, or one of another kind, is left out";
    EXPECT_EQ(Value(car->wheels[0]).as<WoodenWheel>()->wood, "oak");
    EXPECT_EQ(car->wheels[1]->size, 4);
}

TEST(Objects, ASmallAnswerCannotDescribeBillions)
{
    struct Tree : Record {
        std::vector<Ref<const Tree>> branches;
        static void describe(Describe<Tree>& c) { c.fields<&Tree::branches>(); }
    };
    Value answer = Value::map();
    for (int depth = 0; depth < 40; ++depth)
        answer = Value::map({{"branches", Value::list({answer, answer})}});
    Ref<Tree> tree = make<Tree>();
    EXPECT_THROW(Typing().fill(*tree, answer), DataError);

    Value list = 1;
    for (int depth = 0; depth < 40; ++depth)
        list = Value::list({list, list});
    EXPECT_FALSE(PropertyRef(Class::of<Wheel>(), "size").set(*make<Wheel>(), list));
}

TEST(Objects, TheRegistryFindsClassesByEveryFormOfTheirName)
{
    Registry classes;
    classes.add<Car, Wheel, WoodenWheel, MarkedBus, Car>();
    EXPECT_EQ(classes.all().size(), 4u);
    const Class* car = &Class::of<Car>();
    EXPECT_EQ(classes.find("toys.Car"), car);
    EXPECT_EQ(classes.find("toys::Car"), car);
    EXPECT_EQ(classes.find<Object>("Car", "toys"), car);
    for (const char* name : {"toys.Coach", "road.vehicles.Bus", "road.vehicles::Bus"})
        EXPECT_EQ(classes.find(name), &Class::of<MarkedBus>()) << name;
    for (const char* unknown : {"Car", "", ".", "toys.", "toys.Bus", "toys:Car", "toy.Car", "toys..Car", "road.vehicles.Coach"})
        EXPECT_EQ(classes.find(unknown), nullptr) << unknown;
    EXPECT_EQ(classes.find<Wheel>("toys.Car"), nullptr) << "a name of another base counts as unknown";
}
