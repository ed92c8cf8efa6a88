#include "core/SignalBarrier.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "core/StringUtil.h"
#include "wiring/Injector.h"

namespace signals {

SignalBarrier::SignalBarrier(std::string name, std::string_view outgoing, std::vector<std::string> incoming)
    : _name(std::move(name))
    , _missing(std::move(incoming))
    , _outgoing(KernelParts::current().injector.get<BaseSignal>(outgoing))
{
    for (const std::string& signal : _missing)
        listenOnce(KernelParts::current().injector.get<BaseSignal>(signal), [this, signal] { arrived(signal); });
}

void SignalBarrier::arrived(const std::string& signal)
{
    _missing.erase(std::ranges::find(_missing, signal));
    model::PreloaderProgressTracker::instance().updateBarrierTrackerData(_name, _missing);
    log(Level::TRACE, "Signal barrier " + _name + " signals remaining: " + util::StringUtil::join(_missing, ","));
    if (_missing.empty())
        _outgoing.dispatch();
}

}
