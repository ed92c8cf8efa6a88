#pragma once
#include "display/Container.h"
#include "display/Forward.h"
#include <map>

namespace app {

// Contains the whole game. A tap at the same place as the last one may be meant for what lay there before: as the second one of a
// double click, or because nothing seemed to happen. So within half a second it presses nothing that has come there, or was
// covered; within a second, if a dialog has taken its time to close. In another dialog it presses nothing that came there less
// than a second ago, or three if the player taps on and on without a pause, as one press may buy, send or choose something. Only
// who presses the same button again, such as the cross or "Collect" of the next dialog, needn't wait for that.
class Screen : public display::Container {
public:
    Screen();
    display::DisplayObject* hitTest(Point) override; // the screen itself where nothing else is: such a tap counts, too

private:
    struct Press {
        Weak<display::DisplayObject> control, view;
        std::string sign;
        bool isInDialog = false;
    };
    void touched(const display::TouchEvent&) override;
    bool isMeantForLast(const display::Touch&, const Press&) const;

    std::map<int, Press> _presses; // by each finger
    Press _last;
    Point _at; // of the last tap
    double _time = -1, _lastIgnored = -1, _lastFrame = 0;
    Weak<display::DisplayObject> _shown; // at that place now
    double _shownSince = -1;
};

}
