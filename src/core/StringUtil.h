#pragma once
#include "base/Text.h"
#include <string>
#include <string_view>
#include <vector>

namespace util::StringUtil {

constexpr bool isWhitespace(char letter)
{
    return letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n' || letter == '\f';
}
std::string_view trim(std::string_view); // removes whitespace at both ends
using ::lowerCase;
// "a,,b" has three pieces and "" has one. The pieces refer to the given text.
std::vector<std::string_view> split(std::string_view, char separator);
std::string join(const std::vector<std::string>&, std::string_view between);
std::string trimArrayElements(std::string_view text, char separator); // " a , b" becomes "a,b"
std::string repeat(std::string_view text, int times); // a negative number gives the text once
// "{0}" is replaced by the first value, in all places. Numbers without a value stay as written.
std::string substitute(std::string_view text, const std::vector<std::string>& values);

}
