#pragma once
#include <string>
#include <type_traits>
#include <typeinfo>

class Object;
class Class;
class ClassBuilder;
template <class T> class Describe;
template <class T> class Ref;
template <class T, class... A> Ref<T> make(A&&...);

// Facts that only the compiler knows about a class. declareClass() builds the class's description from them.
struct ClassFacts {
    const std::type_info& type;
    void (*describe)(ClassBuilder&);
    Object* (*make)(); // null for classes that data can't create; the caller owns the new object's first reference
};
const Class& declareClass(const ClassFacts&);
void inheritDescription(ClassBuilder&, const Class& base);
std::string classSimpleName(const Object&); // "ZAZButton"

template <class T> const Class& classOf();

namespace detail {

// Describe<T> only adds functions to ClassBuilder, no members, so the cast works without its definition.
template <class T, class Described> void describeAs(void (*describe)(Describe<Described>&), ClassBuilder& builder)
{
    if constexpr (std::is_same_v<T, Described>)
        describe(reinterpret_cast<Describe<T>&>(builder));
    else
        inheritDescription(builder, classOf<Described>());
}

template <class T> void describe(ClassBuilder& builder)
{
    describeAs<T>(&T::describe, builder); // ambiguous if two bases have a describe(): the class then needs its own
}

template <class T> Object* makeOne()
{
    return make<T>().leak();
}

template <class T> constexpr auto maker()
{
    if constexpr (!std::is_abstract_v<T> && requires { new T(); }) // not is_default_constructible: that needs a public destructor
        return &makeOne<T>;
    else
        return static_cast<Object* (*)()>(nullptr);
}

}

// The description of a class, created at the first call. A class without a describe() of its own has its base's fields.
template <class T> const Class& classOf()
{
    static const Class& one = declareClass({typeid(T), &detail::describe<T>, detail::maker<T>()});
    return one;
}
