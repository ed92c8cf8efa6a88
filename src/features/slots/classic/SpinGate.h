#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <vector>

namespace mediator {

// Delays the next spin while something else needs the machine: a running spin, an animation of the theme, a bonus game. Each of
// them keeps a Hold; the gate is open while there is none. Other rooms shut it with "DisableSpinSignal", and give it free again
// with "EnableSpinSignal". The gate dispatches both signals itself when it shuts and opens.
class SpinGate : public Scoped {
public:
    class Hold { // ends when it is released or destroyed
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
    Signal<> opened; // dispatched in the next frame, if the gate is still open then

protected:
    void postConstruct() override;

private:
    void release(const char* reason);
    void tell(BaseSignal&);

    std::vector<const char*> _reasons;
    Hold _byOthers;
    static inline bool _isTelling = false; // a gate dispatches; during a change of machines there are two
    Inject<BaseSignal> _disable{"DisableSpinSignal"}, _enable{"EnableSpinSignal"};
};

}
