/*
 * Finds a field by name once, then reads and writes it without searching again. Without a field,
 * get() gives an empty Value and set() gives false.
 */
#include "reflect/PropertyRef.h"
#include "reflect/Type.h"

namespace {

PropertyRef::Kind kindOf(const Type& type)
{
    switch (type.kind) {
    case Type::Number:
        return PropertyRef::Number;
    case Type::Int:
    case Type::Uint:
    case Type::Long:
        return PropertyRef::Whole;
    case Type::Flag:
        return PropertyRef::Flag;
    case Type::Color:
        return PropertyRef::Color;
    default:
        return PropertyRef::Other;
    }
}

}

// `_kind` is computed from `_field`, so `_field` must stay declared before it in the class.
PropertyRef::PropertyRef(const Class& described, std::string_view name)
    : _field(described.field(name))
    , _kind(_field ? kindOf(_field->type()) : None)
{
}

Value PropertyRef::get(const Object& object) const
{
    return _field ? _field->get(object) : Value();
}

bool PropertyRef::set(Object& object, const Value& value, const Hooks& hooks) const
{
    Typing typing(hooks);
    return _field && _field->set(object, value, typing);
}
