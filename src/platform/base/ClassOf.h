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

// What the compiler knows about a class, handed to the one function that builds its description (reflect/Class.cpp).
struct ClassFacts {
    const std::type_info& type;
    void (*describe)(ClassBuilder&);
    Object* (*make)(); // none for classes that data cannot make; the new object comes with one holder
};
const Class& declareClass(const ClassFacts&);
void inheritDescription(ClassBuilder&, const Class& base);
std::string classSimpleName(const Object&); // "ZAZButton"

template <class T> const Class& classOf();

namespace detail {

// Describe<T> adds words to a ClassBuilder and no data, so headers need not see it.
template <class T, class Described> void describeAs(void (*describe)(Describe<Described>&), ClassBuilder& builder)
{
    if constexpr (std::is_same_v<T, Described>)
        describe(reinterpret_cast<Describe<T>&>(builder));
    else
        inheritDescription(builder, classOf<Described>());
}

template <class T> void describe(ClassBuilder& builder)
{
    describeAs<T>(&T::describe, builder); // two bases with descriptions: the class must say which fields it has
}

template <class T> Object* makeOne()
{
    return make<T>().leak();
}

template <class T> constexpr auto maker()
{
    if constexpr (!std::is_abstract_v<T> && requires { new T(); }) // its destructor may be protected
        return &makeOne<T>;
    else
        return static_cast<Object* (*)()>(nullptr);
}

}

// The description of a class, made when it is first asked for. A class without a describe function of its own has its
// base's fields.
template <class T> const Class& classOf()
{
    static const Class& one = declareClass({typeid(T), &detail::describe<T>, detail::maker<T>()});
    return one;
}
