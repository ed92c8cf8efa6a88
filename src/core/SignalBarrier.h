#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <vector>

namespace signals {

// Dispatches a named signal, once, when all the named signals that it waits for have fired; those count from its making on. If
// somebody else dispatches it before, the barrier waits no more.
// The splash screen shows what is missing. A barrier ends with its holder, who makes a new one to wait again.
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
