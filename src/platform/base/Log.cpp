/*
 * Hands each line to a replaceable sink and holds early lines in a bounded queue that setLogSink()
 * drains.
 */
#include "base/Log.h"
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr size_t mostWaiting = 1000;

struct Lines {
    LogSink sink;
    std::vector<std::pair<Level, std::string>> waiting;
};

Lines& lines()
{
    static Lines one;
    return one;
}

}

void log(Level level, std::string_view text)
{
    // The call goes through a copy, so the sink may replace itself with setLogSink() while it
    // runs.
    if (LogSink sink = lines().sink)
        sink(level, text);
    else if (lines().waiting.size() < mostWaiting)
        lines().waiting.emplace_back(level, text);
}

void setLogSink(LogSink sink)
{
    lines().sink = std::move(sink);
    if (!lines().sink)
        return;
    for (const auto& [level, text] : std::exchange(lines().waiting, {}))
        log(level, text);
}
