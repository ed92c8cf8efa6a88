#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <vector>

namespace mediator {

// Stands between two spins. Whoever needs the machine for a while holds the gate shut: a spin that is under way, a dealer's turn,
// symbols that grow, a bonus game. It is open while nobody does.
class SpinGate : public Scoped {
public:
    class Hold { // until it is released or gone
    public:
        Hold() = default;
        Hold(Hold&& other) noexcept
            : _gate(std::move(other._gate))
            , _reason(std::exchange(other._reason, nullptr))
        {
        }
        Hold& operator=(Hold&& other) noexcept
        {
            release();
            _gate = std::move(other._gate);
            _reason = std::exchange(other._reason, nullptr);
            return *this;
        }
        ~Hold() { release(); }
        void release();
        explicit operator bool() const { return _reason; }

    private:
        friend SpinGate;
        Hold(SpinGate& gate, const char* reason)
            : _gate(&gate)
            , _reason(reason)
        {
        }
        Weak<SpinGate> _gate;
        const char* _reason = nullptr;
    };
    [[nodiscard]] Hold hold(const char* reason); // for the log

    bool isOpen() const { return _reasons.empty(); }
    bool isHeldOnlyBy(std::initializer_list<const Hold*>) const;
    Signal<> opened; // told on the next frame, unless it is shut again by then

private:
    void release(const char* reason);
    std::vector<const char*> _reasons;
};

}
