#pragma once
#include "base/Numbers.h"
#include "base/Parameters.h"
#include "reflect/Class.h"
#include "reflect/Type.h"
#include <cstring>
#include <initializer_list>

// Templates that let a class description read and write members and call functions. Classes use them through Describe.h.
namespace detail {

template <auto... Members> constexpr const char* printed()
{
    return __PRETTY_FUNCTION__;
}

// The offset of a member in an object of class T. A pointer to a data member stores just that.
template <class T, class C, class V> size_t offsetIn(V C::*member)
{
    V T::*inT = member;
    ptrdiff_t offset;
    static_assert(sizeof inT == sizeof offset);
    std::memcpy(&offset, &inT, sizeof offset);
    return size_t(offset);
}

// The type in which a getter's result or an argument is stored until it is passed on: views become strings, pointers become Refs.
template <class V> struct Keep {
    using Type = V;
};
template <> struct Keep<std::string_view> {
    using Type = std::string;
};
template <> struct Keep<const char*> {
    using Type = std::string;
};
template <class T>
requires std::is_class_v<T> &&(!std::is_same_v<T, const Class>)struct Keep<T*> {
    using Type = Ref<T>;
};
template <class V> using Kept = typename Keep<std::remove_cvref_t<V>>::Type;

// Converts a stored value to the type that a function takes.
template <class Wanted, class V> decltype(auto) pass(V& kept)
{
    using Plain = std::remove_cvref_t<Wanted>;
    if constexpr (std::is_same_v<Plain, V>)
        return static_cast<std::conditional_t<std::is_lvalue_reference_v<Wanted>, V&, V&&>>(kept);
    else if constexpr (std::is_same_v<Plain, const char*>)
        return kept.c_str();
    else if constexpr (std::is_pointer_v<Plain>)
        return kept.get();
    else
        return Plain(kept);
}

template <class V> Value give(const V& value)
{
    return typeOf<V>.give(typeOf<V>, &value);
}

template <class V> double numberFrom(const V& member)
{
    if constexpr (std::is_same_v<V, Color>)
        return member.rgb;
    else
        return double(member);
}
template <class V> V numberTo(double number)
{
    if constexpr (std::is_same_v<V, Color>)
        return V(toUint32(number));
    else
        return numberAs<V>(number);
}

template <class... P> std::type_identity<std::tuple_element_t<sizeof...(P) - 1, std::tuple<P...>>> lastOf(Parameters<P...>);

// A member that is read and written through functions. One of them may be nullptr.
template <class T, auto Get, auto Set> struct Property {
    static constexpr bool isReadable = !std::is_null_pointer_v<decltype(Get)>;
    static constexpr bool isWritable = !std::is_null_pointer_v<decltype(Set)>;

    static constexpr auto passed()
    {
        if constexpr (isWritable)
            return decltype(lastOf(ParametersOf<decltype(Set)>()))();
        else
            return std::type_identity<std::invoke_result_t<decltype(Get), const T&>>();
    }
    using Passed = typename decltype(passed())::type;
    using Member = Kept<Passed>;
    static constexpr const Type& type = typeOf<Member>;
    static_assert(type.kind != Type::None, "data have no form for this property");

    static Value get(const Object& object)
    {
        return give<Kept<std::invoke_result_t<decltype(Get), const T&>>>(std::invoke(Get, static_cast<const T&>(object)));
    }

    static bool set(Object& object, const Value& value, Typing& typing, const Place& place)
    {
        T& owner = static_cast<T&>(object);
        if constexpr (isReadable && type.kind == Type::Object) {
            // A map fills the existing object in place, without a call of the setter.
            Member there = std::invoke(Get, owner);
            if (there && value.kind() == Value::Kind::Map)
                return type.take(type, &there, value, typing, place);
        }
        Member next{};
        if constexpr (isReadable && type.kind == Type::Anything)
            next = std::invoke(Get, owner);
        if (!type.take(type, &next, value, typing, place))
            return false;
        std::invoke(Set, owner, pass<Passed>(next));
        return true;
    }

    static double number(const Object& object) { return numberFrom<Member>(std::invoke(Get, static_cast<const T&>(object))); }
    static void setNumber(Object& object, double value) { std::invoke(Set, static_cast<T&>(object), numberTo<Member>(value)); }

    static constexpr Field::Access makeAccess()
    {
        Field::Access access;
        if constexpr (isReadable)
            access.get = &get;
        if constexpr (isWritable)
            access.set = &set;
        if constexpr (isReadable && type.isNumeric())
            access.number = &number;
        if constexpr (isWritable && type.isNumeric())
            access.setNumber = &setNumber;
        return access;
    }
    static constexpr Field::Access access = makeAccess();
};

// An object that data may fill but not replace. The getter may create it at the first call.
template <class T, auto Get> struct Part {
    static auto part(Object& object)
    {
        if constexpr (requires { std::invoke(Get, static_cast<T&>(object)).get(); })
            return std::invoke(Get, static_cast<T&>(object));
        else
            return Ref(&std::invoke(Get, static_cast<T&>(object)));
    }
    using Member = std::remove_cvref_t<decltype(part(std::declval<Object&>()))>;

    static Value get(const Object& object) { return part(const_cast<Object&>(object)); }
    static bool set(Object& object, const Value& value, Typing& typing, const Place&)
    {
        if (value.kind() != Value::Kind::Map)
            return false;
        typing.fill(*part(object), value);
        return true;
    }
    static constexpr Field::Access access{&get, &set};
};

struct Argument {
    const Type& type;
    void* kept;
};
bool takeArguments(std::initializer_list<Argument>, std::span<const Value>, const Operation&);
template <class R> inline constexpr bool hasDataForm = typeOf<Kept<R>>.kind != Type::None;
template <> inline constexpr bool hasDataForm<void> = false;

template <class T, auto F> struct Calling {
    static Value call(Object& object, std::span<const Value> given, const Operation& operation)
    {
        constexpr bool isMember = std::is_member_function_pointer_v<decltype(F)>;
        return callWith(std::bool_constant<isMember>(), ParametersOf<decltype(F)>(), static_cast<T&>(object), given, operation);
    }

private:
    // A lambda takes the object first.
    template <class Owner, class... P>
    static Value callWith(
        std::false_type, Parameters<Owner, P...>, T& owner, std::span<const Value> given, const Operation& operation)
    {
        return callWith(std::true_type(), Parameters<P...>(), owner, given, operation);
    }
    template <class... P>
    static Value callWith(std::true_type, Parameters<P...>, T& owner, std::span<const Value> given, const Operation& operation)
    {
        std::tuple<Kept<P>...> kept;
        return std::apply(
            [&](Kept<P>&... each) -> Value {
                if (!takeArguments({Argument{typeOf<Kept<P>>, &each}...}, given, operation))
                    return {};
                using Result = std::invoke_result_t<decltype(F), T&, P...>;
                if constexpr (hasDataForm<Result>)
                    return give<Kept<Result>>(std::invoke(F, owner, pass<P>(each)...));
                else
                    return std::invoke(F, owner, pass<P>(each)...), Value();
            },
            kept);
    }
};

}
