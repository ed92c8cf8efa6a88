#pragma once
#include "core/ProcessManager.h"
#include "display/Canvas.h"

namespace view {

// Shows how a turn runs out, as a disc that a clock's hand wipes away.
class TurnClock : public Scoped {
public:
    TurnClock(display::Container& place, processes::BaseProcessManager&); // as wide as its place
    void start(double seconds);
    void hide();

    static Color colorOf(double left); // of what is left, from 1 to 0: green, yellow, red

private:
    void draw(double left);
    void disposing() override;

    const double _radius;
    const Ref<display::Canvas> _disc = make<display::Canvas>();
    Weak<processes::BaseProcessManager> _processes;
    Ref<Animation> _run;
};

}
