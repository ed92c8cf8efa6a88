#include "Record.h"
#include <algorithm>

namespace house::holdem {

namespace {

constexpr size_t keptActions = 500;

}

int Record::add(const char* type, Value fields, double time, int round)
{
    _time = std::max(_time, time);
    Value action = Value::map({{"type", type}, {"timestamp", _time}, {"revision", ++_revision}, {"round", round}});
    for (const auto& [key, value] : fields.entries())
        action.set(key, value);
    _actions.push_back(std::move(action));
    if (_actions.size() > keptActions)
        _actions.pop_front();
    return _revision;
}

Value Record::actionsSince(int revision) const
{
    Value actions = Value::list();
    for (const Value& action : _actions) {
        if (action["revision"].toInt32() > (revision > 0 ? revision : _revision - 1))
            actions.add(action);
    }
    return actions;
}

}
