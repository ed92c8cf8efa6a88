#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <vector>

namespace signals {

// Dispatches a named signal once, as soon as all the named signals that it waits for were dispatched after the barrier's
// construction. If the outgoing signal is dispatched by other code before, the barrier ends. For developers the splash screen
// lists the signals that are still missing. To wait again, create a new barrier.
class SignalBarrier : public Scoped {
public:
    SignalBarrier(std::string name, std::string_view outgoing, std::vector<std::string> incoming);

private:
    void arrived(const std::string& signal);
    void end();
    void showMissing() const;

    const std::string _name;
    std::vector<std::string> _missing;
    BaseSignal& _outgoing;
};

}
