#pragma once
#include "texts/Translation.h"
#include <vector>

namespace ui::controls {

// The state of a control's translated text.
struct TranslatedText {
    util::i18n::Translation translation; // empty: not set
    std::vector<Value> data; // values for the placeholders
    bool unlocalizedWarning = true; // log texts that aren't translated

    // Takes a translation key or a text, and returns the text without data. The other arguments are for the warning.
    std::string read(std::string_view source, std::string_view control, std::string_view id, std::string_view what = "label");
    std::string shown() const { return translation.get(data); }
};

}
