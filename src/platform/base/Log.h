#pragma once
#include <string_view>

enum class Level { ERROR, WARNING, MESSAGE, DEBUG, INFO, TRACE };
void log(Level, std::string_view text);
