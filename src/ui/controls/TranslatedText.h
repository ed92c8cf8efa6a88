#pragma once
#include "texts/Translation.h"
#include <vector>

namespace ui::controls {

// What a control knows of a text that it shows in the player's language.
struct TranslatedText {
    util::i18n::Translation translation; // empty: none yet
    std::vector<Value> data; // for the places in it
    bool unlocalizedWarning = true; // a line in the trace for texts that every player sees alike

    // Takes a reference or a text, and gives what it shows without data. The rest is for the warning.
    std::string read(std::string_view source, std::string_view control, std::string_view id, std::string_view what = "label");
    std::string shown() const { return translation.get(data); }
};

}
