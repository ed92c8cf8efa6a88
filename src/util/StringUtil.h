#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace util::StringUtil {

std::string_view trim(std::string_view); // without the blanks and line ends around it
std::string lowerCase(std::string_view); // of plain letters: names, levels
// "a,,b" has three pieces and "" has one. They live as long as the text.
std::vector<std::string_view> split(std::string_view, char separator);
std::string join(const std::vector<std::string>&, std::string_view between);

}
