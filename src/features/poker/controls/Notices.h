#pragma once
#include <string>

namespace view {

std::string shortChatLine(std::string_view); // for a bubble: whole words, if there is room for two

}
