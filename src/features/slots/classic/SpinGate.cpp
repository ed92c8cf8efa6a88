#include "slots/classic/SpinGate.h"
#include "base/Log.h"
#include <algorithm>

namespace mediator {

void SpinGate::Hold::release()
{
    const char* reason = std::exchange(_reason, nullptr);
    if (reason && _gate)
        _gate->release(reason);
}

SpinGate::Hold SpinGate::hold(const char* reason)
{
    _reasons.push_back(reason);
    log(Level::DEBUG, std::string("The next spin waits: ") + reason);
    return {*this, reason};
}

void SpinGate::release(const char* reason)
{
    _reasons.erase(std::ranges::find(_reasons, reason));
    if (!isOpen())
        return;
    later(0, [this] {
        if (isOpen())
            opened.dispatch();
    });
}

bool SpinGate::isHeldOnlyBy(std::initializer_list<const Hold*> holds) const
{
    return _reasons.size() == size_t(std::ranges::count_if(holds, [](const Hold* hold) { return bool(*hold); }));
}

}
