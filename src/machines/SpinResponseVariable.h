#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel::slots {

// A number of the server's game that the machine's layout shows: a meter, a counter. Those of specs and answers are patterns;
// the machine keeps one of its own for each pair of names.
struct SpinResponseVariable : Record {
    enum TriggerFlags : uint32_t { TRIGGERFLAG_ONINIT = 2, TRIGGERFLAG_ONCHANGE = 4, TRIGGERFLAG_ONSAME = 8 };

    std::string serverVar, clientVar; // where it comes from, and the layout's value that takes it
    int32_t currentValue = 0;
    std::string triggerFlags; // "oninit|onchange|onsame"; empty and "default" mean on change
    static uint32_t triggersIn(std::string_view words);

    std::string key() const { return "(" + serverVar + "." + clientVar + ")"; }
    static void describe(Describe<SpinResponseVariable>&);
};

// The machine's own: it knows what was seen and told.
class ShownVariable {
public:
    explicit ShownVariable(const SpinResponseVariable&);
    // Whether the layout hears of the value now, and whether its bindings run even when it holds that value already.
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
