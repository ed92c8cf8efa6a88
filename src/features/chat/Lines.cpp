#include "chat/Lines.h"
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace ui {

std::string oneLine(std::string_view text)
{
    constexpr UChar32 nextLine = 0x85, lineSeparator = 0x2028, paragraphSeparator = 0x2029;
    std::string line;
    for (size_t at = 0, begin = 0; at < text.size(); begin = at) {
        UChar32 letter;
        U8_NEXT(text.data(), at, text.size(), letter);
        const bool isBlank = letter == ' ' || (letter >= '\t' && letter <= '\r') || letter == nextLine || letter == lineSeparator
            || letter == paragraphSeparator;
        if (!isBlank)
            line += text.substr(begin, at - begin);
        else if (!line.empty() && line.back() != ' ')
            line += ' ';
    }
    return line;
}

bool runsLeftwards(std::string_view text)
{
    for (size_t at = 0; at < text.size();) {
        UChar32 letter;
        U8_NEXT(text.data(), at, text.size(), letter);
        const UCharDirection direction = letter < 0 ? U_OTHER_NEUTRAL : u_charDirection(letter);
        if (direction == U_LEFT_TO_RIGHT)
            return false;
        if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC)
            return true;
    }
    return false;
}

}
