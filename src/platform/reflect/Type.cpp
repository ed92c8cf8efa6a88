/*
 * Converts a Value into a member of a known C++ type and back. The take functions get the member
 * as a bare pointer, convert first and store only what fits. The Typing is handed down through
 * nested conversions: it supplies the hooks and the random choice, and it counts the elements and
 * the objects made from maps. Containers come back here through takeElements and takeElement for
 * their contents.
 */
#include "reflect/Type.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "reflect/Registry.h"
#include <charconv>

namespace detail {

namespace {

// V must be exactly the member's type, because the cast is unchecked. The result is always true,
// so that a conversion can end with `converted && store(...)`.
template <class V> bool store(void* member, V value)
{
    *static_cast<V*>(member) = std::move(value);
    return true;
}

template <class V> const V& read(const void* member)
{
    return *static_cast<const V*>(member);
}

// False when the value is no number and cannot be read as one.
bool asNumber(const Value& value, Typing& typing, double& number)
{
    // A value of kind Number is accepted even when it is unset; a text that gives no number is
    // refused below.
    if (value.kind() == Value::Kind::Number) {
        number = value.numberOr(unset);
        return true;
    }
    // Don't convert a list to text: with shared parts the text could become gigantic.
    if (value.kind() == Value::Kind::List)
        return false;
    // The hook is asked only when the plain conversion fails, so a text such as "12" never reaches
    // it.
    number = value.toNumber();
    if (!isSet(number) && value.kind() == Value::Kind::Text && typing.hooks.number)
        number = typing.hooks.number(value.text());
    return isSet(number);
}

template <class V, V cut(double)> bool takeWhole(void* member, const Value& value, Typing& typing)
{
    double number;
    return asNumber(value, typing, number) && store(member, cut(number));
}

const Value& pick(const Value& texts, Random* chance)
{
    // The list must not be empty, or the upper bound would be -1. Without a random source the
    // first text is taken, so the result is repeatable.
    return texts[chance ? size_t(chance->whole(0, int64_t(texts.size()) - 1)) : 0];
}

// Swaps the bare pointers without touching reference counts: the member takes over the caller's
// reference to `next`, and the caller must take over the returned one.
Object* replaceHeld(void* member, Object* next)
{
    // A Ref of any type is just a pointer to the beginning of its object.
    Object* before;
    static_assert(sizeof before == sizeof(Ref<Object>));
    std::memcpy(&before, member, sizeof before);
    std::memcpy(member, &next, sizeof next);
    return before;
}

void hold(void* member, Ref<Object> next)
{
    // The old object is released only after the member refers to the new one, so code that runs
    // during its destruction never finds the old pointer there.
    Ref<Object>::adopt(replaceHeld(member, next.leak()));
}

// The pointer is borrowed: the member still owns the reference.
Object* heldBy(const void* member)
{
    Object* object;
    std::memcpy(&object, member, sizeof object);
    return object;
}

}

bool takeNumber(const Type&, void* member, const Value& value, Typing& typing, const Place&)
{
    if (value.isNone())
        return false;
    // asNumber refuses a text that reads as unset, so the one text that means it is handled
    // before.
    if (value.kind() == Value::Kind::Text && value.text() == "NaN")
        return store(member, unset);
    double number;
    return asNumber(value, typing, number) && store(member, number);
}

bool takeInt(const Type&, void* member, const Value& value, Typing& typing, const Place&)
{
    return takeWhole<int32_t, toInt32>(member, value, typing);
}

bool takeUint(const Type&, void* member, const Value& value, Typing& typing, const Place&)
{
    return takeWhole<uint32_t, toUint32>(member, value, typing);
}

bool takeLong(const Type&, void* member, const Value& value, Typing& typing, const Place&)
{
    // Ids beyond 2^53 come as texts and must not pass through a double.
    std::string_view digits = value.text();
    int64_t exact;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), exact);
    // The text must be used up to its end. "9007199254740993" is stored exactly, where a double
    // would make it end in 992. "1e3" stops at the "e" and, like a number out of range, goes
    // through a double below.
    if (!digits.empty() && error == std::errc() && end == digits.data() + digits.size())
        return store(member, exact);
    return takeWhole<int64_t, clampToInt64>(member, value, typing);
}

bool takeFlag(const Type&, void* member, const Value& value, Typing& typing, const Place&)
{
    // With a text hook, a text counts by its number: one that gives no number or 0 becomes false.
    // A flag never refuses a value.
    if (value.kind() == Value::Kind::Text && typing.hooks.text) {
        double number;
        return store(member, asNumber(value, typing, number) && number != 0);
    }
    return store(member, typing.hooks.value ? typing.hooks.value(value).truth() : value.truth());
}

bool takeColor(const Type&, void* member, const Value& value, Typing& typing, const Place&)
{
    if (value.isNone())
        return false;
    if (value.text().starts_with('#')) {
        // "#ff8000" is read as "0xff8000", which is 16744448.
        double number = readNumber("0x" + std::string(value.text().substr(1)));
        return isSet(number) && store(member, Color(toUint32(number)));
    }
    double number;
    return asNumber(value, typing, number) && store(member, Color(toUint32(number)));
}

bool takeText(const Type& type, void* member, const Value& value, Typing& typing, const Place& place)
{
    if (value.kind() == Value::Kind::Text)
        return store(member, typing.hooks.text ? typing.hooks.text(value.text()) : std::string(value.text()));
    // One text is picked from a list. The call repeats for the picked item, so a list inside the
    // list is picked from as well. An empty list falls through to toText().
    if (value.kind() == Value::Kind::List && value.size() > 0)
        return takeText(type, member, pick(value, typing.chance), typing, place);
    return store(member, value.isNone() ? std::string() : value.toText());
}

bool takeDate(const Type&, void* member, const Value& value, Typing&, const Place&)
{
    if (value.isNone() || value.kind() == Value::Kind::Date)
        return store(member, value.date());
    Date date = Date::readW3C(value.text());
    // A plain value that is no W3C date counts as milliseconds. The empty text is excluded so that
    // it is not taken for a number.
    if (!date.isSet() && value.isPlain() && value != "")
        date.milliseconds = value.toNumber();
    return date.isSet() && store(member, date);
}

std::optional<size_t> choiceFrom(std::span<const std::string_view> names, const Value& value, Typing& typing)
{
    // Numbers are refused, so data can't name an enum value by its position. The text must equal a
    // name exactly, after the hook has had its turn.
    if (value.kind() != Value::Kind::Text)
        return {};
    std::string text = typing.hooks.text ? typing.hooks.text(value.text()) : value.toText();
    auto found = std::find(names.begin(), names.end(), text);
    return found == names.end() ? std::optional<size_t>() : size_t(found - names.begin());
}

bool takeAnything(const Type&, void* member, const Value& value, Typing& typing, const Place& place)
{
    // The present value is passed too, so that the Typing can take it into account.
    return store(member, typing.anything(read<Value>(member), value, place));
}

bool takeBytes(const Type&, void* member, const Value& value, Typing&, const Place&)
{
    return (value.isNone() || value.kind() == Value::Kind::Bytes) && store(member, value.bytes());
}

bool takeClass(const Type&, void* member, const Value& value, Typing&, const Place& place)
{
    if (value.isNone())
        return store<const Class*>(member, nullptr);
    std::string_view name = value.text(), family = place.field ? place.field->rules().family : std::string_view();
    const Registry& classes = KernelParts::current().classes;
    // With a family, only the part after the last dot counts: "other.Move" is looked up as "Move"
    // in the family's package. An unknown name leaves the member as it was.
    const Class* found = family.empty() ? classes.find(name) : classes.findIn(family, name.substr(name.rfind('.') + 1));
    return found && store(member, found);
}

bool takeObject(const Type& type, void* member, const Value& value, Typing& typing, const Place& place)
{
    if (value.isNone()) {
        hold(member, nullptr);
        return true;
    }
    const Class& declared = type.objects();
    if (value.kind() == Value::Kind::Object) {
        // A read-only object fits only into a Record member, which is read-only too.
        Ref<const Object> object = type.kind == Type::Record ? value.as<const Object>() : value.as<Object>();
        // The member is written as a bare pointer, so this check is what ensures that its declared
        // type is true.
        if (!object || !object->exactClass().isA(declared))
            return false;
        hold(member, const_cast<Object*>(object.get()));
        return true;
    }
    if (value.kind() != Value::Kind::Map)
        return false;
    // An existing object keeps its identity, and other holders see the new contents. The temporary
    // Ref keeps it alive even if filling it replaces this member. A Record skips this and gets a
    // new object.
    if (Object* there = heldBy(member); there && type.kind == Type::Object) {
        typing.fill(*Ref(there), value);
        return true;
    }
    typing.count();
    Ref<Object> made = typing.object(value, declared, place);
    if (!made || !made->exactClass().isA(declared))
        return false;
    hold(member, std::move(made));
    return true;
}

bool takeElement(const Type& list, void* element, const Value& value, Typing& typing, const Place& place)
{
    const Type& type = *list.element;
    // A missing object is left out of its container instead of being kept as null. A Built type
    // has `objects` only if the member is a Ref.
    const bool isObject = type.kind == Type::Object || type.kind == Type::Record || (type.kind == Type::Built && type.objects);
    if (isObject && value.isNone())
        return false;
    if (type.take(type, element, value, typing, place))
        return true;
    // The texts "1", "x", "3" give 1, unset, 3 in a list of doubles and 1, 0, 3 in a list of ints.
    // An empty value among doubles stays 0.
    if (type.kind == Type::Number && !value.isNone())
        store(element, unset);
    return type.isPlain();
}

bool takeElements(const Type& type, Add* add, void* container, const Value& value, Typing& typing, const Place& place)
{
    auto addOne = [&](std::string_view key, const Value& element) {
        // Counting stands outside the try block, so an exception from it is never mistaken for a
        // bad element.
        typing.count();
        try {
            add(type, container, key, element, typing, place);
        } catch (const std::exception& error) {
            // Once the Typing is exhausted, the exception must pass through the containers around
            // this one too; otherwise each would log it and go on.
            if (typing.isExhausted())
                throw;
            log(Level::DEBUG, std::string("an element was left out: ") + error.what());
        }
    };
    if (value.kind() == Value::Kind::Map) {
        for (const auto& [key, element] : value.entries())
            addOne(key, element);
        return true;
    }
    // A list can fill a dictionary: its positions become the keys "0", "1" and so on. A position
    // is used up even if its element is left out.
    for (size_t index = 0; const Value& item : value.items())
        addOne(type.kind == Type::List ? std::string() : std::to_string(index++), item);
    return value.kind() == Value::Kind::List;
}

Value giveNumber(const Type&, const void* member)
{
    return read<double>(member);
}
Value giveInt(const Type&, const void* member)
{
    return read<int32_t>(member);
}
Value giveUint(const Type&, const void* member)
{
    return read<uint32_t>(member);
}
Value giveLong(const Type&, const void* member)
{
    return read<int64_t>(member);
}
Value giveFlag(const Type&, const void* member)
{
    return read<bool>(member);
}
Value giveColor(const Type&, const void* member)
{
    // Data get a color as its plain number, not as a text with "#".
    return read<Color>(member).rgb;
}
Value giveText(const Type&, const void* member)
{
    return read<std::string>(member);
}
Value giveDate(const Type&, const void* member)
{
    Date date = read<Date>(member);
    return date.isSet() ? Value(date) : Value(nullptr);
}
Value giveAnything(const Type&, const void* member)
{
    return read<Value>(member);
}
Value giveBytes(const Type&, const void* member)
{
    return read<Bytes>(member);
}
Value giveClass(const Type&, const void* member)
{
    const Class* named = read<const Class*>(member);
    // The full name is given, so that takeClass can find the class again in the registry.
    return named ? Value(named->name()) : Value(nullptr);
}
Value giveObject(const Type& type, const void* member)
{
    Object* object = heldBy(member);
    // A Record's object is handed out as read-only, so takeObject won't put it into a member that
    // allows changes.
    return type.kind == Type::Record ? Value(Ref<const Object>(object)) : Value(Ref<Object>(object));
}

}
