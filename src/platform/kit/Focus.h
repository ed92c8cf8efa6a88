#pragma once
#include "base/Object.h"

namespace kit {

class TextInput;

// Who has the keyboard: one text input at a time, or none.
class Focus {
public:
    TextInput* owner() const { return _owner.get(); }
    void setOwner(TextInput* owner) { _owner = owner; }

private:
    Weak<TextInput> _owner;
};

}
