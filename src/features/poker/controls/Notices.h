#pragma once
#include <string>

namespace view {

std::string shortChatLine(std::string_view); // shortens a line for a chat bubble, between two words if possible

}
