#pragma once
#include "wiring/Signal.h"

namespace service {

// Who decides the spins of slot machines. What a spin brings comes with BetableSlotsBetResponseSignal.
class ISlotsService {
public:
    using Paylines = std::vector<std::vector<int32_t>>; // each line's row on every reel

    virtual ~ISlotsService() = default;
    virtual void sit(int32_t specId) = 0;
    virtual void leave() = 0;
    virtual void bet(double amount, const Paylines&, double bankId) = 0;
    virtual std::string accessToken() const = 0; // machines don't spin without one
    virtual bool isProcessing() const = 0;
    virtual void abort() = 0;
    virtual void keepAlive() = 0;
};

}
