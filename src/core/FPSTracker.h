#pragma once
#include "wiring/Scoped.h"
#include <array>

struct Frame;

namespace util {

// Measures the real frame rate.
class FPSTracker : public Scoped {
public:
    // from the time between the last two frames
    double fps() const { return _rates[(_frames + _rates.size() - 1) % _rates.size()]; }
    double averageFps() const; // over the last ten frames
    size_t frameIndex() const { return _frames % _rates.size(); } // the place of the next frame among these ten

protected:
    void postConstruct() override;

private:
    void frameBegan(const Frame&);

    std::array<double, 10> _rates{};
    size_t _frames = 0;
    double _lastFrame = 0;
};

}
