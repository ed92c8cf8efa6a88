#include "core/SignalBarrier.h"
#include "Kernel.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "core/StringUtil.h"

namespace signals {

SignalBarrier::SignalBarrier(std::string name, std::string_view outgoing, std::vector<std::string> incoming)
    : _name(std::move(name))
    , _missing(std::move(incoming))
    , _outgoing(Kernel::current().injector.get<BaseSignal>(outgoing))
{
    for (const std::string& signal : _missing)
        listenOnce(Kernel::current().injector.get<BaseSignal>(signal), [this, signal] { arrived(signal); });
    if (std::ranges::find(_missing, outgoing) == _missing.end())
        listenOnce(_outgoing, &SignalBarrier::end);
}

void SignalBarrier::arrived(const std::string& signal)
{
    if (_missing.empty())
        return;
    _missing.erase(std::ranges::find(_missing, signal));
    showMissing();
    log(Level::TRACE, "Signal barrier " + _name + " signals remaining: " + util::StringUtil::join(_missing, ","));
    if (_missing.empty())
        _outgoing.dispatch();
}

void SignalBarrier::end()
{
    _missing.clear();
    showMissing();
}

void SignalBarrier::showMissing() const
{
    model::PreloaderProgressTracker::instance().updateBarrierTrackerData(_name, _missing);
}

}
