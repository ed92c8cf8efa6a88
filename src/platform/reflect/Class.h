#pragma once
#include "base/KeyIndex.h"
#include "base/Object.h"
#include "reflect/Typing.h"
#include <functional>
#include <span>
#include <string>
#include <vector>

struct Type;
struct Wish;

// What a description says about the data of one field, for those who read and write them.
struct DataRules {
    std::string_view family; // the package of the classes that it may hold
    std::string_view typeKey = "_type"; // under which the data name the class
    const Class* (*choose)(const Value& holder) = nullptr; // finds the class in the map that holds the field's key
    bool isElseDeclared = false; // an unknown class becomes the declared one instead of being dropped
    bool isClientOnly = false; // never copied from another object and never written
    bool isAlwaysWritten = false; // although data cannot set it
    std::string_view writtenAs; // "String", "Number" ...
    int radix = 0;
};

// A member that data may reach by its name.
class Field {
public:
    std::string_view name() const { return _name; }
    const Type& type() const { return *_type; }
    const DataRules& rules() const { return _rules; }
    bool isReadable() const { return !_access || _access->get; }
    bool isWritable() const { return !_access || _access->set; }

    // Only for objects of the class that gave the field.
    Value get(const Object&) const; // undefined when it is not readable
    // False: the value did not fit and nothing changed.
    bool set(Object&, const Value&, Typing&, const Value& holder = Place::nothing) const;
    double number(const Object&) const;
    void setNumber(Object&, double) const;

    // How a member is reached that is more than a place in the object.
    struct Access {
        Value (*get)(const Object&) = nullptr;
        bool (*set)(Object&, const Value&, Typing&, const Place&) = nullptr;
        double (*number)(const Object&) = nullptr; // of those that hold numbers
        void (*setNumber)(Object&, double) = nullptr;
    };

private:
    friend class ClassBuilder;
    friend class FieldWords;
    Field(std::string_view name, const Type& type, size_t offset, const Access* access)
        : _name(name)
        , _type(&type)
        , _offset(offset)
        , _access(access)
    {
    }
    void* place(Object& object) const { return reinterpret_cast<char*>(&object) + _offset; }
    const void* place(const Object& object) const { return reinterpret_cast<const char*>(&object) + _offset; }

    std::string_view _name;
    const Type* _type;
    size_t _offset;
    const Access* _access;
    DataRules _rules;
};

// A function that expressions and timelines may call by its name.
class Operation {
public:
    std::string_view name() const { return _name; }
    // Missing arguments are empty, further ones ignored. One that does not fit: one WARNING and no call.
    Value call(Object&, std::span<const Value> arguments) const;

private:
    friend class ClassBuilder;
    using Call = Value(Object&, std::span<const Value>, const Operation&);
    Operation(std::string_view name, Call* call)
        : _name(name)
        , _call(call)
    {
    }

    std::string_view _name;
    Call* _call;
};

// The description of one C++ class: what data may name, make, read and write of it. What it does not name, data cannot touch.
class Class {
public:
    template <class T> static const Class& of() { return classOf<T>(); } // described at first use

    const std::string& name() const { return _name; } // "ui.controls.ZAZButton"
    std::string_view simpleName() const; // "ZAZButton"
    std::string_view package() const; // "ui.controls"
    std::string printedName() const; // "ui.controls::ZAZButton", for logs and resource ids
    std::span<const std::string_view> aliases() const { return _aliases; } // further simple names in its package

    const Class* base() const { return _base; } // whose fields it took over
    // True for every C++ base, interfaces and markers too.
    template <class T> bool isA() const { return isA(typeid(T)); }
    bool isA(const Class& other) const { return this == &other || isA(*other._type); }

    bool isAbstract() const { return !_make; }
    Ref<Object> make() const; // DataError for an abstract class

    std::span<const Field> fields() const { return _fields; } // inherited ones first, then in order of description
    const Field* field(std::string_view name) const;
    // The same, quicker when it is the next one: data often come in the order of their description.
    const Field* fieldAfter(const Field* last, std::string_view name) const
    {
        const Field* next = last ? last + 1 : _fields.data();
        return next < _fields.data() + _fields.size() && next->name() == name ? next : field(name);
    }
    std::span<const Operation> operations() const { return _operations; }
    const Operation* operation(std::string_view name) const;

    size_t number() const { return _number; } // counted from 0, for tables by class
    std::vector<Wish>& wishes() const { return _wishes; } // what its objects want injected, see reflect/Wish.h

    Class(const Class&) = delete;
    Class& operator=(const Class&) = delete;

private:
    friend class ClassBuilder;
    friend const Class& declareClass(const ClassFacts&);
    explicit Class(const ClassFacts&);
    bool isA(const std::type_info&) const;

    const size_t _number;
    const std::type_info* const _type;
    std::vector<const std::type_info*> _bases;
    std::string _name;
    std::vector<std::string_view> _aliases;
    const Class* _base = nullptr;
    Object* (*_make)();
    std::vector<Field> _fields;
    KeyIndex _fieldIndex;
    std::vector<Operation> _operations;
    mutable std::vector<Wish> _wishes;
};
