#pragma once
#include <functional>
#include <string_view>

enum class Level { ERROR, WARNING, MESSAGE, DEBUG, INFO, TRACE };
void log(Level, std::string_view text);

// Where the lines go. While there is no sink, the first 1000 lines wait for it; without one again they wait anew.
using LogSink = std::function<void(Level, std::string_view text)>;
void setLogSink(LogSink);
