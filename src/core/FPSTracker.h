#pragma once
#include "wiring/Scoped.h"
#include <array>

struct Frame;

namespace util {

// How fast the game really draws.
class FPSTracker : public Scoped {
public:
    double fps() const { return _rates[(_frames + _rates.size() - 1) % _rates.size()]; } // of the last frame
    double averageFps() const; // of the last ten

protected:
    void postConstruct() override;

private:
    void frameBegan(const Frame&);

    std::array<double, 10> _rates{};
    size_t _frames = 0;
    double _lastFrame = 0;
};

}
