#pragma once

namespace model {

// The missions of the day.
class IDailyChallenge {
public:
    static constexpr int TOTAL_MISSIONS_REQUIRED = 5;
    virtual ~IDailyChallenge() = default;
    virtual int numCompleted() const = 0; // at most TOTAL_MISSIONS_REQUIRED
};

}
