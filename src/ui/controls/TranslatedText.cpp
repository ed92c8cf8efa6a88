#include "ui/controls/TranslatedText.h"
#include "base/Log.h"

namespace ui::controls {

std::string TranslatedText::read(std::string_view source, std::string_view control, std::string_view id, std::string_view what)
{
    if (source != translation.source())
        translation = util::i18n::Translation(source);
    if (unlocalizedWarning && !translation.hasBundle()) {
        std::string line = "Warning: " + std::string(control);
        if (!id.empty())
            line.append(" [").append(id).append("]");
        log(Level::TRACE, line.append(" is not localized, ").append(what).append(" is: \"").append(source).append("\""));
    }
    return translation.get();
}

}
