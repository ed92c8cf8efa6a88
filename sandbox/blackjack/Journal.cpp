#include "Journal.h"
#include <ranges>

namespace house::blackjack {

namespace {

constexpr size_t keptActions = 400;

}

void Journal::add(const char* action, Value fields, double seconds, const Guest* only, const Guest* besides)
{
    _stamp = std::max(_stamp, _now); // the client sorts actions by this first
    _shown = shown() + seconds * 1000;
    fields.set("type", action);
    fields.set("timestamp", _stamp);
    fields.set("revision", ++_revision);
    fields.set("round", _round);
    _entries.push_back({std::move(fields), only, besides});
    if (_entries.size() > keptActions)
        _entries.pop_front();
}

Value Journal::since(int revision, const Guest& reader) const
{
    Value actions = Value::list();
    for (const Entry& entry : _entries) {
        if (entry.isFor(reader) && entry.action["revision"].toInt32() > revision)
            actions.add(entry.action);
    }
    return actions;
}

int Journal::revision(const Guest& reader) const
{
    for (const Entry& entry : std::views::reverse(_entries)) {
        if (entry.isFor(reader))
            return entry.action["revision"].toInt32();
    }
    return 1;
}

}
