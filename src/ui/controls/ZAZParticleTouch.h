#pragma once
#include "display/Container.h"
#include "display/Touch.h"
#include <array>

namespace viewLayout {
class ViewLayout;
}

namespace ui::controls {

class ZAZParticleSystem;

// Particles that follow up to four moving fingers, or the mouse. A style of the layout describes them; without that style there
// are none.
class ZAZParticleTouch : public display::Container {
public:
    ZAZParticleTouch(viewLayout::ViewLayout* layout, const std::string& style);

    void onTouchEvent(const display::TouchEvent&); // of the stage
    bool isEnabled() const { return _numTrails > 0; }
    bool mouseTracking = false; // also follow the mouse pointer while no finger moves
    bool pause = false;

private:
    static constexpr int MAX_ENABLED_TOUCHES = 4;
    struct Trail {
        std::vector<Weak<ZAZParticleSystem>> systems;
        bool isActive = false;
    };

    void addTrail(display::DisplayObject& made);
    void lead(int trail, Point to);
    void stop(int trail);
    void stopAll();

    std::array<Trail, MAX_ENABLED_TOUCHES> _trails;
    int _numTrails = 0;
    std::vector<Point> _offsets; // of each system from the finger
    Call _inactivity;
};

}
