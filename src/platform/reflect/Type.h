/*
 * Builds, at compile time, a table of conversion functions for a C++ type, so that code holding
 * only a pointer to a member can set and read it. makeType chooses the functions, and typeOf keeps
 * the result. Containers and optionals link to the table of their element and call its functions,
 * so nested types work to any depth. The templates here handle what depends on the C++ type; the
 * rest is done by functions that are not templates.
 */
#pragma once
#include "base/Bytes.h"
#include "base/Dictionary.h"
#include "base/Geometry.h"
#include "reflect/Names.h"
#include "reflect/Typing.h"
#include <optional>
#include <span>

// How members of one C++ type are set from data and turned into data. There is one Type object for each C++ type.
struct Type {
    // The order matters: isNumeric() covers Number to Color and isPlain() adds Text. A new kind
    // must be placed with these two in mind.
    enum Kind : uint8_t {
        Number, // double
        Int, // int32_t
        Uint, // uint32_t
        Long, // int64_t
        Flag,
        Color,
        Text,
        Date,
        Choice, // an enum with Names
        Anything, // Value
        Bytes,
        Object, // Ref<T>: an existing object is filled in place
        Record, // Ref<const T>: always replaced with a new object
        Built, // a class with a constructor that takes a Value
        ClassName, // const Class*
        Optional,
        List,
        Dictionary,
        None // data have no form for this type
    };
    // False if the value doesn't fit; the member is unchanged then.
    using Take = bool(const Type&, void* member, const Value&, Typing&, const Place&);
    using Give = Value(const Type&, const void* member);

    // These defaults describe a type without a form in data. Its functions are null, so check the
    // kind before calling them.
    Kind kind = None;
    Take* take = nullptr;
    Give* give = nullptr;
    const Type* element = nullptr; // of a list, dictionary or optional
    // A function instead of a reference, so that the table stays a compile-time constant and the
    // class is asked for only when needed.
    const Class& (*objects)() = nullptr; // the class of the objects that the member or its elements refer to
    std::span<const std::string_view> names = {}; // of an enum

    constexpr bool isNumeric() const { return kind <= Color; }
    constexpr bool isPlain() const { return kind <= Text; }
};

namespace detail {

Type::Take takeNumber, takeInt, takeUint, takeLong, takeFlag, takeColor, takeText, takeDate, takeAnything, takeBytes, takeObject,
    takeClass;
Type::Give giveNumber, giveInt, giveUint, giveLong, giveFlag, giveColor, giveText, giveDate, giveAnything, giveBytes, giveObject,
    giveClass;

std::optional<size_t> choiceFrom(std::span<const std::string_view> names, const Value&, Typing&);

// Calls `add` for each element of a list or map, with its key. Elements that throw are left out. False for other values.
using Add = void(const Type& element, void* container, std::string_view key, const Value&, Typing&, const Place&);
bool takeElements(const Type&, Add*, void* container, const Value&, Typing&, const Place&);
// A plain element that can't be read becomes 0 or unset, so that later ones keep their places. Other elements are left out.
bool takeElement(const Type&, void* element, const Value&, Typing&, const Place&);

// These tell makeType which template a type comes from: false in general, true in the
// specialization.
template <class V> inline constexpr bool isObject = false;
template <class T> inline constexpr bool isObject<Ref<T>> = true;
template <class V> inline constexpr bool isList = false;
template <class E> inline constexpr bool isList<std::vector<E>> = true;
template <class V> inline constexpr bool isDictionary = false;
template <class K, class E> inline constexpr bool isDictionary<Dictionary<K, E>> = true;
template <class V> inline constexpr bool isOptional = false;
template <class V> inline constexpr bool isOptional<std::optional<V>> = true;

// Explicit constructors count too. Value itself also passes, because it can be copied, so makeType
// must test for it earlier.
template <class V>
concept BuiltFromValue = std::is_class_v<V> && std::is_constructible_v<V, const Value&>;

}

// Declared ahead of its body because the functions between use typeOf for their elements.
template <class V> constexpr Type makeType();
// There is one object per type in the whole program, so its address can be kept, as `element`
// does.
template <class V> inline constexpr Type typeOf = makeType<V>();

namespace detail {

// The position in `names` is cast to the enum, so its values must run from 0 without gaps, in the
// order of its Names. With "none", "horizontal", "vertical", the text "vertical" stores 2.
template <class E> bool takeChoice(const Type& type, void* member, const Value& value, Typing& typing, const Place&)
{
    auto choice = choiceFrom(type.names, value, typing);
    if (choice)
        *static_cast<E*>(member) = E(*choice);
    return choice.has_value();
}

template <class E> Value giveChoice(const Type&, const void* member)
{
    // A value beyond the Names gives an empty text.
    return nameOf(*static_cast<const E*>(member));
}

// V needs a default constructor for the empty value. The new V is complete before it is assigned,
// so a constructor that throws leaves the member alone.
template <class V> bool takeBuilt(const Type&, void* member, const Value& value, Typing&, const Place&)
{
    *static_cast<V*>(member) = value.isNone() ? V() : V(value);
    return true;
}

template <class V> Value giveBuilt(const Type&, const void* member)
{
    // Without a jsonValue() function the type can be read from data but gives an empty Value back.
    if constexpr (requires(const V& built) { built.jsonValue(); })
        return static_cast<const V*>(member)->jsonValue();
    return {};
}

template <class T> bool takeBuiltObject(const Type&, void* member, const Value& value, Typing&, const Place&)
{
    // An object that already is a T is shared, not copied. Any other value that isn't empty goes
    // to T's constructor, and an empty one makes the Ref null.
    Ref<T> next = value.as<T>();
    if (!next && !value.isNone())
        next = make<std::remove_const_t<T>>(value);
    *static_cast<Ref<T>*>(member) = std::move(next);
    return true;
}

template <class V> bool takeOptional(const Type& type, void* member, const Value& value, Typing& typing, const Place& place)
{
    auto& held = *static_cast<std::optional<V>*>(member);
    if (value.isNone()) {
        held.reset();
        return true;
    }
    // The conversion works on a copy of the held value, or on a default one if there is none, and
    // the copy is stored only on success.
    V next = held.value_or(V());
    if (!type.element->take(*type.element, &next, value, typing, place))
        return false;
    held = std::move(next);
    return true;
}

template <class V> Value giveOptional(const Type& type, const void* member)
{
    auto& held = *static_cast<const std::optional<V>*>(member);
    // An empty optional gives null, which takeOptional turns back into an empty one.
    return held ? type.element->give(*type.element, &*held) : Value(nullptr);
}

template <class E>
void addToList(const Type& type, void* list, std::string_view, const Value& value, Typing& typing, const Place& place)
{
    // Starting from E{} is what makes an unreadable int in a list 0.
    E element{};
    if (takeElement(type, &element, value, typing, place))
        static_cast<std::vector<E>*>(list)->push_back(std::move(element));
}

template <class E> bool takeList(const Type& type, void* member, const Value& value, Typing& typing, const Place& place)
{
    // The list is built aside and moved in at the end, so a refused value or an exception leaves
    // the old elements in place. An empty value clears the list.
    std::vector<E> made;
    made.reserve(value.items().size());
    // takeElements would accept a map too, so the kind is checked here: a map doesn't fit a list.
    if (!value.isNone() && (value.kind() != Value::Kind::List || !takeElements(type, &addToList<E>, &made, value, typing, place)))
        return false;
    *static_cast<std::vector<E>*>(member) = std::move(made);
    return true;
}

template <class E> Value giveList(const Type& type, const void* member)
{
    Value list = Value::list();
    for (const E& element : *static_cast<const std::vector<E>*>(member))
        list.add(type.element->give(*type.element, &element));
    return list;
}

template <class K, class E>
void addToDictionary(
    const Type& type, void* dictionary, std::string_view key, const Value& value, Typing& typing, const Place& place)
{
    // The key comes as text and is converted by its own Type, for example "5" to the int 5.
    K read{};
    E element{};
    // An entry is left out if its key or its element can't be read. If two keys convert to the
    // same K, the later entry wins.
    if (typeOf<K>.take(typeOf<K>, &read, key, typing, place) && takeElement(type, &element, value, typing, place))
        (*static_cast<Dictionary<K, E>*>(dictionary))[read] = std::move(element);
}

template <class K, class E>
bool takeDictionary(const Type& type, void* member, const Value& value, Typing& typing, const Place& place)
{
    // Replaced as a whole, like a list: old entries don't survive. Both maps and lists are
    // accepted here.
    Dictionary<K, E> made;
    if (!value.isNone() && !takeElements(type, &addToDictionary<K, E>, &made, value, typing, place))
        return false;
    *static_cast<Dictionary<K, E>*>(member) = std::move(made);
    return true;
}

template <class K, class E> Value giveDictionary(const Type& type, const void* member)
{
    Value map = Value::map();
    // A Value map has text keys, so the int key 5 is written as "5".
    for (const auto& [key, element] : *static_cast<const Dictionary<K, E>*>(member))
        map.set(Value(key).toText(), type.element->give(*type.element, &element));
    return map;
}

// The pointer is never read; it only lets the compiler deduce T from the member's type. The same
// holds for the three functions below.
template <class T> constexpr Type makeObjectType(const Ref<T>*)
{
    using Plain = std::remove_const_t<T>;
    // A constructor that takes a Value has precedence: such a class is built by it and not filled
    // field by field, whether the Ref is const or not.
    if constexpr (BuiltFromValue<Plain>)
        return {Type::Built, takeBuiltObject<T>, giveObject, nullptr, classOf<Plain>};
    else
        return {std::is_const_v<T> ? Type::Record : Type::Object, takeObject, giveObject, nullptr, classOf<Plain>};
}
template <class E> constexpr Type makeListType(const std::vector<E>*)
{
    // `objects` is passed up from the element, so a list of lists of Ref<T> still names the class
    // T.
    return {Type::List, takeList<E>, giveList<E>, &typeOf<E>, typeOf<E>.objects};
}
template <class K, class E> constexpr Type makeDictionaryType(const Dictionary<K, E>*)
{
    return {Type::Dictionary, takeDictionary<K, E>, giveDictionary<K, E>, &typeOf<E>, typeOf<E>.objects};
}
template <class V> constexpr Type makeOptionalType(const std::optional<V>*)
{
    return {Type::Optional, takeOptional<V>, giveOptional<V>, &typeOf<V>, typeOf<V>.objects};
}

}

template <class V> constexpr Type makeType()
{
    using namespace detail;
    // Serves only to select an overload by type. The order of the tests below matters: an optional
    // may itself be constructible from a Value, so the container tests must come before
    // BuiltFromValue.
    constexpr const V* some = nullptr;
    // Types must match exactly: a float or an int16_t matches none of the tests and ends as None.
    // So does an enum without Names.
    if constexpr (std::is_same_v<V, double>)
        return {Type::Number, takeNumber, giveNumber};
    else if constexpr (std::is_same_v<V, int32_t>)
        return {Type::Int, takeInt, giveInt};
    else if constexpr (std::is_same_v<V, uint32_t>)
        return {Type::Uint, takeUint, giveUint};
    else if constexpr (std::is_same_v<V, int64_t>)
        return {Type::Long, takeLong, giveLong};
    else if constexpr (std::is_same_v<V, bool>)
        return {Type::Flag, takeFlag, giveFlag};
    else if constexpr (std::is_same_v<V, Color>)
        return {Type::Color, takeColor, giveColor};
    else if constexpr (std::is_same_v<V, std::string>)
        return {Type::Text, takeText, giveText};
    else if constexpr (std::is_same_v<V, Date>)
        return {Type::Date, takeDate, giveDate};
    else if constexpr (std::is_same_v<V, Value>)
        return {Type::Anything, takeAnything, giveAnything};
    else if constexpr (std::is_same_v<V, Bytes>)
        return {Type::Bytes, takeBytes, giveBytes};
    else if constexpr (std::is_same_v<V, const Class*>)
        return {Type::ClassName, takeClass, giveClass};
    else if constexpr (std::is_enum_v<V> && !std::is_null_pointer_v<std::remove_cv_t<decltype(Names<V>)>>)
        return {Type::Choice, takeChoice<V>, giveChoice<V>, nullptr, nullptr, Names<V>};
    else if constexpr (isObject<V>)
        return makeObjectType(some);
    else if constexpr (isList<V>)
        return makeListType(some);
    else if constexpr (isDictionary<V>)
        return makeDictionaryType(some);
    else if constexpr (isOptional<V>)
        return makeOptionalType(some);
    else if constexpr (BuiltFromValue<V>)
        return {Type::Built, takeBuilt<V>, giveBuilt<V>};
    else
        return {};
}
