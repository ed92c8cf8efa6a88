#include "display/text/StyledText.h"
#include "base/Text.h"

namespace display {

namespace {

// The beginning of a text, with this number of characters.
std::string_view firstCharacters(std::string_view text, size_t count)
{
    if (text.size() <= count)
        return text;
    for (size_t place = 0; place < text.size(); ++place)
        if ((text[place] & 0xC0) != 0x80 && count-- == 0)
            return text.substr(0, place);
    return text;
}

bool isControl(char letter)
{
    return uint8_t(letter) < ' ' || letter == 0x7F;
}

}

std::string showable(std::string_view text)
{
    text = firstCharacters(text, longestText);
    std::string shown;
    if (std::any_of(
            text.begin(), text.end(), [](char letter) { return isControl(letter) && letter != '\n' && letter != '\t'; })) {
        for (size_t place = 0; place < text.size(); ++place) {
            char letter = text[place];
            if (letter == '\r') {
                shown += '\n';
                place += place + 1 < text.size() && text[place + 1] == '\n';
            } else if (!isControl(letter) || letter == '\n' || letter == '\t') {
                shown += letter;
            }
        }
    } else {
        shown = text;
    }
    return isUtf8(shown) ? shown : mendUtf8(shown);
}

void setPlain(StyledText& target, std::string_view text, const TextStyle& style)
{
    target.text = showable(text);
    target.styles.assign(1, style);
    target.spans.assign(1, {0, 0});
    target.alignments.clear();
}

}
