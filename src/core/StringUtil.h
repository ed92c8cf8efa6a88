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
std::string trimArrayElements(std::string_view text, char separator); // " a , b" becomes "a,b"
std::string repeat(std::string_view text, int times); // once when below 0
// "{0}" stands for the first value, wherever it is; a position without a value stays as written.
std::string substitute(std::string_view text, const std::vector<std::string>& values);

}
