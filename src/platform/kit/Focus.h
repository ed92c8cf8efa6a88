#pragma once
#include "base/Object.h"

namespace kit {

class TextInput;

// Knows which text input gets the keyboard, if any.
class Focus {
public:
    TextInput* owner() const { return _owner.get(); }
    void setOwner(TextInput* owner) { _owner = owner; }

private:
    Weak<TextInput> _owner;
};

}
