#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel::slots {

// A number from the server that the machine's layout shows, such as a meter. Specs and answers describe variables; the machine
// keeps a ShownVariable for each pair of names.
struct SpinResponseVariable : Record {
    // The words in `triggerFlags`, and their flags.
    static constexpr const char *TRIGGER_DEFAULT = "default", *TRIGGER_ONINIT = "oninit", *TRIGGER_ONCHANGE = "onchange",
                                *TRIGGER_ONSAME = "onsame";
    enum TriggerFlags : uint32_t { TRIGGERFLAG_ONINIT = 2, TRIGGERFLAG_ONCHANGE = 4, TRIGGERFLAG_ONSAME = 8 };

    std::string serverVar, clientVar; // the server's name, and the name of the layout's value
    int32_t currentValue = 0, defaultValue = 0;
    std::string triggerFlags; // words between "|"; empty or "default": on change
    static uint32_t triggersIn(std::string_view words);

    std::string key() const { return "(" + serverVar + "." + clientVar + ")"; }
    static void describe(Describe<SpinResponseVariable>&);
};

// Remembers the last value of a variable, and decides when the layout must be updated.
class ShownVariable {
public:
    explicit ShownVariable(const SpinResponseVariable&);
    // isDue: set the layout's value now. isForced: run its bindings even if the value is the same as before.
    struct Telling {
        bool isDue, isForced;
    };
    Telling refresh(int32_t value);

private:
    uint32_t _triggers;
    bool _isNamed, _wasTold = false;
    int32_t _seen = 0;
};

}
