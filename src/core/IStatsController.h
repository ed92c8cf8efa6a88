#pragma once
#include <cstdint>
#include <string>

namespace service {

// The name of a measure.
struct Counter {
    std::string category, action, label, qualifier, type = "counter"; // or "timer"
};

// Sends the game's measures to its makers.
class IStatsController {
public:
    virtual ~IStatsController() = default;
    virtual void event(const Counter&, uint32_t value = 1, double time = 0) = 0; // epoch milliseconds; 0 is now
};

}
