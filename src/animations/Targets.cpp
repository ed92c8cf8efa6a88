#include "animations/Targets.h"
#include "reflect/Class.h"

namespace animations {

TargetNames::TargetNames(const Value& target)
    : isList(target.kind() == Value::Kind::List)
{
    for (const Value& name : target.items())
        names.push_back(name.toText());
    if (!isList && !target.isNone())
        names.push_back(target.toText());
}

Object* Targets::find(const std::string& name) const
{
    if (_find)
        return _find(name);
    Object* object = _object.get();
    if (!object || name.empty())
        return object;
    if (auto* controls = dynamic_cast<INamedControls*>(object)) // a control may be called "filter", like a property of its view
        return controls->controlNamed(name);
    const Field* field = object->exactClass().field(name);
    return field && field->isReadable() ? field->get(*object).as<Object>().get() : nullptr; // owned by the object
}

std::vector<Object*> Targets::find(const TargetNames& wanted) const
{
    std::vector<Object*> found;
    auto add = [&](const std::string& name) {
        if (Object* object = find(name))
            found.push_back(object);
    };
    for (const std::string& name : wanted.names)
        add(name);
    if (wanted.names.empty() && !wanted.isList)
        add({});
    return found;
}

}
