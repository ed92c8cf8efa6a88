#pragma once
#include <string>
#include <string_view>

// What players write, before it is drawn.
namespace ui {

std::string oneLine(std::string_view text); // nobody fills the table with empty lines
bool runsLeftwards(std::string_view text); // as its first letter says

}
