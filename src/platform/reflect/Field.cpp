/*
 * Reads and writes one described field of an object, or calls one of its operations. A field with
 * an Access works through its functions; any other goes through its Type, at the member's place in
 * the object. The field and its holder are passed along with a value that is set, so that the
 * conversion can look up the field's rules.
 */
#include "base/Log.h"
#include "base/Numbers.h"
#include "reflect/Describe.h"

Value Field::get(const Object& object) const
{
    if (_access)
        return _access->get ? _access->get(object) : Value();
    return _type->give(*_type, place(object));
}

bool Field::set(Object& object, const Value& value, Typing& typing, const Value& holder) const
{
    if (!_access)
        return _type->take(*_type, place(object), value, typing, {this, holder});
    return _access->set && _access->set(object, value, typing, {this, holder});
}

double Field::number(const Object& object) const
{
    if (_access)
        return _access->number ? _access->number(object) : get(object).toNumber();
    // A double is read directly, without building a Value. An int32_t 7 takes the longer way
    // through get() and comes back as 7.0.
    if (_type->kind == Type::Number)
        return *static_cast<const double*>(place(object));
    return get(object).toNumber();
}

void Field::setNumber(Object& object, double value) const
{
    if (_access && _access->setNumber)
        return _access->setNumber(object, value);
    if (!_access && _type->kind == Type::Number) {
        *static_cast<double*>(place(object)) = value;
        return;
    }
    // Other types are converted by set(), whose result is dropped: the caller doesn't learn that a
    // number didn't fit.
    Typing typing;
    set(object, value, typing);
}

Value Operation::call(Object& object, std::span<const Value> arguments) const
{
    return _call(object, arguments, *this);
}

bool detail::takeArguments(std::initializer_list<Argument> wanted, std::span<const Value> given, const Operation& operation)
{
    Typing typing;
    // A parameter without an argument keeps what the caller put into `kept`.
    for (size_t i = 0; i < std::min(wanted.size(), given.size()); ++i) {
        const auto& [type, kept] = wanted.begin()[i];
        // A last parameter that is a list of Values takes all remaining arguments.
        const bool takesAll = i + 1 == wanted.size() && type.kind == Type::List && type.element->kind == Type::Anything;
        // If a number and a list of Values are wanted, the arguments 1, "a", "b" give 1 and the
        // list "a", "b".
        Value value = takesAll ? Value::list() : given[i];
        for (size_t next = i; takesAll && next < given.size(); ++next)
            value.add(given[next]);
        if (type.kind != Type::None && !value.isNone() && !type.take(type, kept, value, typing, {})) {
            log(Level::WARNING,
                std::string(operation.name()) + " was not called: argument " + std::to_string(i + 1) + " does not fit");
            return false;
        }
    }
    return true;
}
