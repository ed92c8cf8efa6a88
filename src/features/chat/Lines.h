#pragma once
#include <string>
#include <string_view>

// Prepares texts of players for display.
namespace ui {

std::string oneLine(std::string_view text); // replaces line breaks and repeated blanks
bool runsLeftwards(std::string_view text); // decided by the first letter

}
