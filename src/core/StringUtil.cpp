#include "core/StringUtil.h"
#include <algorithm>
#include <charconv>

namespace util {

std::string_view StringUtil::trim(std::string_view text)
{
    while (!text.empty() && isWhitespace(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isWhitespace(text.back()))
        text.remove_suffix(1);
    return text;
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

std::string StringUtil::trimArrayElements(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    for (std::string_view piece : split(text, separator))
        pieces.emplace_back(trim(piece));
    return join(pieces, {&separator, 1});
}

std::string StringUtil::repeat(std::string_view text, int times)
{
    std::string repeated;
    for (int i = times < 0 ? 1 : times; i > 0; --i)
        repeated += text;
    return repeated;
}

std::string StringUtil::substitute(std::string_view text, const std::vector<std::string>& values)
{
    std::string result;
    while (!text.empty()) {
        const size_t open = std::min(text.find('{'), text.size()), close = text.find('}', open);
        result += text.substr(0, open);
        text.remove_prefix(open);
        if (text.empty())
            break;
        size_t position = 0;
        const char* const end = close == text.npos ? text.data() : text.data() + (close - open);
        const auto read = std::from_chars(text.data() + 1, std::max(end, text.data() + 1), position);
        const bool isPlace = read.ec == std::errc() && read.ptr == end && position < values.size();
        result += isPlace ? std::string_view(values[position]) : text.substr(0, 1);
        text.remove_prefix(isPlace ? close - open + 1 : 1);
    }
    return result;
}

}
