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

// Rules for one field, used by the code that reads or writes its data.
struct DataRules {
    std::string_view family; // the package of the classes that the field may hold
    std::string_view typeKey = "_type"; // the key under which data name the class
    const Class* (*choose)(const Value& holder) = nullptr; // derives the class from the map that contains the field
    bool isElseDeclared = false; // an unknown class becomes the declared one instead of being dropped
    bool isAlwaysWritten = false; // even if data can't set it
    bool isInJson = true;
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

    // The object must be of the class that this field was taken from.
    Value get(const Object&) const; // undefined if the field isn't readable
    // False if the value doesn't fit; the member is unchanged then.
    bool set(Object&, const Value&, Typing&, const Value& holder = Place::nothing) const;
    double number(const Object&) const;
    void setNumber(Object&, double) const;

    // Functions for a field that isn't a plain member.
    struct Access {
        Value (*get)(const Object&) = nullptr;
        bool (*set)(Object&, const Value&, Typing&, const Place&) = nullptr;
        double (*number)(const Object&) = nullptr; // only for fields that hold numbers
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
    // Missing arguments get default values, surplus ones are ignored. If one can't be converted, a warning is logged and nothing
    // is called.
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
    // Other names: simple ones in the same package, or full ones.
    std::span<const std::string_view> aliases() const { return _aliases; }

    const Class* base() const { return _base; } // the class whose fields it inherits
    // True for every C++ base, interfaces and markers too.
    template <class T> bool isA() const { return isA(typeid(T)); }
    bool isA(const Class& other) const { return this == &other || isA(*other._type); }

    bool isAbstract() const { return !_make; }
    Ref<Object> make() const; // DataError for an abstract class

    std::span<const Field> fields() const { return _fields; } // inherited ones first, then in order of description
    const Field* field(std::string_view name) const;
    // Like field(), but faster if it is the field after `last`: data are often in the order of the description.
    const Field* fieldAfter(const Field* last, std::string_view name) const
    {
        const Field* next = last ? last + 1 : _fields.data();
        return next < _fields.data() + _fields.size() && next->name() == name ? next : field(name);
    }
    std::span<const Operation> operations() const { return _operations; }
    const Operation* operation(std::string_view name) const;

    size_t number() const { return _number; } // counted from 0, for tables by class
    std::vector<Wish>& wishes() const { return _wishes; } // the members to inject, see reflect/Wish.h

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
