#pragma once
#include "animations/OfTimeline.h"
#include "display/Image.h"
#include "time/Timeline.h"

namespace processes {
class BaseProcessManager;
}

namespace animations {

// Base class of ready-made movements of cards, chips or messages, which data select by class name. An animation always runs from
// the beginning; its fields are its settings.
class BaseAnimation : public Object {
public:
    double duration = 1; // seconds

    // The tweens belong to the process manager, if one is given. onComplete is called at the end of the main timeline.
    void begin(Callback<> onComplete = {}, processes::BaseProcessManager* = nullptr);

    virtual void play(); // continues after stop()
    virtual void stop();
    virtual void restart(bool includeDelay = false);
    virtual void complete(Animation::Events = Animation::Silent);
    virtual void kill();
    static void killAllTimelines(); // of all animations that belong to no process manager
    static void describe(Describe<BaseAnimation>&);

protected:
    virtual void build() = 0; // creates the timelines and sets the initial positions
    virtual bool isEquipped() const { return true; } // all objects that it moves are set; data only choose the class
    virtual bool isTracked() const { return true; }

    Timeline& timeline(double delay = 0);
    Timeline& mainTimeline(double delay = 0); // its end calls onComplete
    using Then = Callback<Animation&>;
    static Ref<Tween> step(display::DisplayObject& object, double seconds, std::vector<Change> changes, Ease ease = {},
        Then then = {}, double delay = 0);
    static Value by(double distance); // relative to the position at that time

private:
    void trackTween(const Ref<Animation>&);

    Callback<> _onComplete;
    processes::BaseProcessManager* _processManager = nullptr; // only during begin()
    std::vector<Ref<Timeline>> _timelines;
};

}
