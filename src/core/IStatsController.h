#pragma once
#include <cstdint>
#include <string>

namespace service {

// The name of a statistic.
struct Counter {
    std::string category, action, label = {}, qualifier = {}, type = "counter"; // or "timer"

    // A counter that differs in one part. It is never a "timer".
    Counter withLabel(std::string other) const { return {category, action, std::move(other), qualifier}; }
    Counter withQualifier(std::string other) const { return {category, action, label, std::move(other)}; }
};

// Sends usage statistics to the makers' server.
class IStatsController {
public:
    virtual ~IStatsController() = default;
    virtual void event(const Counter&, uint32_t value = 1, double time = 0) = 0; // time in epoch milliseconds; 0: now
};

}
