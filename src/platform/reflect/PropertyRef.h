#pragma once
#include "base/Numbers.h"
#include "reflect/Class.h"

// One property of one class, looked up once and used often: by tweens, bindings and skins.
class PropertyRef {
public:
    enum Kind : uint8_t { None, Number, Whole, Flag, Color, Other };

    PropertyRef() = default;
    PropertyRef(const Class&, std::string_view name); // kind() is None if the class describes no such field

    Kind kind() const { return _kind; }

    // The object must be of that class.
    double number(const Object& object) const { return _field ? _field->number(object) : unset; }
    void setNumber(Object& object, double value) const
    {
        if (_field)
            _field->setNumber(object, value);
    }
    Value get(const Object&) const;
    bool set(Object&, const Value&, const Hooks& = Typing::noHooks) const; // false if the value doesn't fit: nothing has changed

private:
    const Field* _field = nullptr;
    Kind _kind = None;
};
