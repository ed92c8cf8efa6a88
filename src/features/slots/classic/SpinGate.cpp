#include "slots/classic/SpinGate.h"
#include "base/During.h"
#include "base/Log.h"
#include <algorithm>

namespace mediator {

void SpinGate::Hold::release()
{
    const char* reason = std::exchange(_reason, nullptr);
    if (reason && _gate)
        _gate->release(reason);
}

void SpinGate::postConstruct()
{
    listen(*_disable, [this] {
        if (_isTelling)
            return;
        During telling(_isTelling, true); // all have just heard it
        _byOthers = hold("another room has asked for it");
    });
    listen(*_enable, [this] {
        if (!_isTelling)
            _byOthers.release();
    });
}

void SpinGate::tell(BaseSignal& signal)
{
    if (_isTelling)
        return;
    During telling(_isTelling, true);
    signal.dispatch();
}

SpinGate::Hold SpinGate::hold(const char* reason)
{
    const bool wasOpen = isOpen();
    _reasons.push_back(reason);
    Hold made(*this, reason);
    log(Level::DEBUG, std::string("The next spin waits: ") + reason);
    if (wasOpen)
        tell(*_disable);
    return made;
}

void SpinGate::release(const char* reason)
{
    _reasons.erase(std::ranges::find(_reasons, reason));
    if (!isOpen())
        return;
    later(0, [this] {
        if (!isOpen())
            return;
        tell(*_enable);
        opened.dispatch();
    });
}

bool SpinGate::isHeldOnlyBy(std::initializer_list<const Hold*> holds) const
{
    return _reasons.size() == size_t(std::ranges::count_if(holds, [](const Hold* hold) { return bool(*hold); }));
}

}
