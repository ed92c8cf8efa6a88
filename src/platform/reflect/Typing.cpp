#include "reflect/Typing.h"
#include "base/Error.h"
#include "reflect/Class.h"

constinit const Value Place::nothing;
const Hooks Typing::noHooks;

Ref<Object> Typing::object(const Value& map, const Class& declared, const Place&)
{
    Ref<Object> made = declared.make();
    fill(*made, map);
    return made;
}

void Typing::fill(Object& object, const Value& map)
{
    const Class& described = object.exactClass();
    const Field* last = nullptr;
    for (const auto& [key, value] : map.entries()) {
        if (const Field* field = described.fieldAfter(last, key)) {
            field->set(object, value, *this, map);
            last = field;
        }
    }
}

Value Typing::anything(const Value& now, const Value& given, const Place& place)
{
    if (now.kind() != Value::Kind::Map || given.kind() != Value::Kind::Map)
        return hooked(given);
    Value merged = now;
    for (const auto& [key, value] : given.entries()) {
        count();
        merged.set(key, anything(now[key], value, place));
    }
    return merged;
}

Value Typing::hooked(const Value& given)
{
    if (!hooks.value && !hooks.text && !hooks.number)
        return given;
    count();
    if (given.kind() == Value::Kind::List) {
        Value list = Value::list();
        for (const Value& item : given.items())
            list.add(hooked(item));
        return list;
    }
    if (given.kind() == Value::Kind::Map) {
        Value map = Value::map();
        for (const auto& [key, value] : given.entries())
            map.set(key, hooked(value));
        return map;
    }
    Value next = given;
    if (given.kind() == Value::Kind::Text && hooks.text)
        next = hooks.text(given.text());
    else if (hooks.value && (given.isPlain() || given.isNone()))
        next = hooks.value(given);
    if (hooks.number && next.text().starts_with("!("))
        next = hooks.number(next.text().substr(1));
    return next;
}

void Typing::refuse()
{
    throw DataError("a single answer describes more than a million objects");
}
