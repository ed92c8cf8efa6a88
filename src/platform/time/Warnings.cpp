#include "time/Warnings.h"
#include "base/Log.h"
#include <set>

void warnOnce(const std::string& text)
{
    constexpr size_t most = 1000; // a limit, because the names come from data
    static std::set<std::string> given;
    if (given.size() < most && given.insert(text).second)
        log(Level::WARNING, text);
}
