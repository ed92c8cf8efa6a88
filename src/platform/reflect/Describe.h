#pragma once
#include "reflect/Access.h"

// Rules that can follow a field: c.field<&T::actions>().family("dataModel.action").typedBy("type");
class FieldWords {
public:
    explicit FieldWords(DataRules& rules)
        : _rules(rules)
    {
    }
    FieldWords& family(std::string_view package) { return set(&DataRules::family, package); }
    FieldWords& typedBy(std::string_view key) { return set(&DataRules::typeKey, key); }
    FieldWords& typedBy(const Class* (*choose)(const Value& holder)) { return set(&DataRules::choose, choose); }
    FieldWords& elseDeclared() { return set(&DataRules::isElseDeclared, true); }
    FieldWords& alsoWritten() { return set(&DataRules::isAlwaysWritten, true); }
    FieldWords& notInJson() { return set(&DataRules::isInJson, false); }
    FieldWords& writtenAs(std::string_view type, int radix = 0)
    {
        return set(&DataRules::writtenAs, type).set(&DataRules::radix, radix);
    }

private:
    template <class V> FieldWords& set(V DataRules::*rule, std::type_identity_t<V> value)
    {
        _rules.*rule = value;
        return *this;
    }
    DataRules& _rules;
};

// Builds the description of a class. This is the part of Describe that needs no templates.
class ClassBuilder {
public:
    // Another name: a simple one in the class's package, or a full one.
    void alias(std::string_view name) { _class._aliases.push_back(name); }

protected:
    struct Member {
        size_t offset;
        const Type* type;
    };

    void addBase(const Class&);
    // `printed` contains the members' names as the compiler prints them.
    FieldWords addMembers(std::string_view printed, std::span<const Member>);
    FieldWords addProperty(std::string_view name, std::string_view printed, const Type&, const Field::Access&);
    void addOperation(std::string_view name, std::string_view printed, Operation::Call*);

private:
    friend const Class& declareClass(const ClassFacts&);
    friend void inheritDescription(ClassBuilder&, const Class&);
    explicit ClassBuilder(Class& described)
        : _class(described)
    {
    }
    DataRules& add(const Field&);
    void add(const Operation&);

    Class& _class;
};

// A class uses this in its `describe` function to say what data may read, write and call. Define that function in a .cpp file.
template <class T> class Describe : public ClassBuilder {
public:
    // Takes over the fields and operations of a base.
    template <class B> void base()
    {
        static_assert(std::is_base_of_v<B, T> && !std::is_same_v<B, T>);
        addBase(classOf<B>());
    }

    // Adds members under their own names.
    template <auto M> FieldWords field() { return fields<M>(); }
    template <auto... M> FieldWords fields() // rules that follow apply to the last member
    {
        const Member members[] = {memberAt(M)...};
        return addMembers(detail::printed<M...>(), members);
    }

    // Adds a field that is read and written through functions. Without a name it gets the getter's name.
    template <auto Get, auto Set> FieldWords property(std::string_view name = {}) { return through<Get, Set>(name); }
    template <auto Get> FieldWords readOnly(std::string_view name = {}) { return through<Get, nullptr>(name); }
    template <auto Set> FieldWords writeOnly(std::string_view name) { return through<nullptr, Set>(name); }
    // The same with lambdas: [](const T& owner) { ... }, [](T& owner, double value) { ... }.
    template <class G, class S> FieldWords property(std::string_view name, G, S) { return through<G{}, S{}>(name); }
    // An object that data may fill but not replace. The getter may create it at the first call.
    template <auto Get> FieldWords part(std::string_view name)
    {
        using Part = detail::Part<T, Get>;
        return addProperty(name, {}, typeOf<typename Part::Member>, Part::access);
    }

    // A function that expressions and timelines may call.
    template <auto F> void operation(std::string_view name = {})
    {
        addOperation(name, detail::printed<F>(), &detail::Calling<T, F>::call);
    }
    template <class F> void operation(std::string_view name, F) { operation<F{}>(name); }

private:
    template <class C, class V> static Member memberAt(V C::*member)
    {
        static_assert(typeOf<V>.kind != Type::None, "data have no form for a member of this type; an enum needs its Names");
        return {detail::offsetIn<T>(member), &typeOf<V>};
    }
    template <auto Get, auto Set> FieldWords through(std::string_view name)
    {
        using Property = detail::Property<T, Get, Set>;
        return addProperty(name, detail::printed<Get, Set>(), Property::type, Property::access);
    }
};
