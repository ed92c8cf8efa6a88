#include "Journal.h"
#include <algorithm>

namespace house::blackjack {

namespace {

constexpr size_t keptActions = 400;

}

void Journal::add(const char* action, Value fields, int round, double now, double seconds)
{
    _stamp = std::max(_stamp, now); // the client sorts actions by this first
    _shown = shown(now) + seconds * 1000;
    fields.set("type", action);
    fields.set("timestamp", _stamp);
    fields.set("revision", ++_revision);
    fields.set("round", round);
    _actions.push_back(std::move(fields));
    if (_actions.size() > keptActions)
        _actions.pop_front();
}

Value Journal::since(int revision) const
{
    Value actions = Value::list();
    for (const Value& action : _actions) {
        if (action["revision"].toInt32() > revision)
            actions.add(action);
    }
    return actions;
}

void Talk::say(const Value& player, int seat, std::string_view line, double now)
{
    _said.add(Value::map({{"type", "Chat"}, {"sender", player}, {"seatNumber", seat}, {"message", line}}), now);
}

void Talk::speak(const Value& player, int seat, const char* occasion, double now, Random& dice)
{
    const Value& lines = _lines[occasion];
    if (lines.size())
        say(player, seat, lines[size_t(dice.whole(0, int64_t(lines.size()) - 1))].text(), now);
}

}
