#pragma once
#include <functional>
#include <string_view>

enum class Level { ERROR, WARNING, MESSAGE, DEBUG, INFO, TRACE };
void log(Level, std::string_view text);

// Receives all log lines. While no sink is set, up to 1000 lines are kept and then passed to the next sink.
using LogSink = std::function<void(Level, std::string_view text)>;
void setLogSink(LogSink);
