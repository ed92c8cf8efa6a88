#pragma once
#include "core/ProcessManager.h"
#include "display/Canvas.h"

namespace view {

// Shows the time left for a turn as a disc that disappears like the slices of a pie.
class TurnClock : public Scoped {
public:
    TurnClock(display::Container& place, processes::BaseProcessManager&); // the disc is as wide as its place
    void start(double seconds);
    void hide();

    static Color colorOf(double left); // from 1 to 0: green, yellow, red

private:
    void draw(double left);
    void disposing() override;

    const double _radius;
    const Ref<display::Canvas> _disc = make<display::Canvas>();
    Weak<processes::BaseProcessManager> _processes;
    Ref<Animation> _run;
};

}
