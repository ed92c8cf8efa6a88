#include "util/StringUtil.h"
#include <algorithm>

namespace util {

std::string_view StringUtil::trim(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\f";
    size_t first = std::min(text.find_first_not_of(blanks), text.size());
    return text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

std::string StringUtil::lowerCase(std::string_view text)
{
    std::string lowered(text);
    std::ranges::transform(lowered, lowered.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return lowered;
}

std::vector<std::string_view> StringUtil::split(std::string_view text, char separator)
{
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

std::string StringUtil::join(const std::vector<std::string>& pieces, std::string_view between)
{
    std::string text;
    for (const std::string& piece : pieces)
        text.append(&piece == &pieces.front() ? "" : between).append(piece);
    return text;
}

}
