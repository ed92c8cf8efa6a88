#pragma once
#include "animations/OfTimeline.h"
#include "display/Image.h"
#include "time/Timeline.h"

namespace processes {
class BaseProcessManager;
}

namespace animations {

// A ready-made movement of cards, chips or messages, chosen by data through its class name. It runs from its beginning; its
// fields are the settings that it can be given.
class BaseAnimation : public Object {
public:
    double duration = 1; // seconds

    // What it moves belongs to the process manager, if there is one. The callback hears the end of its main timeline.
    void begin(Callback<> onComplete = {}, processes::BaseProcessManager* = nullptr);

    virtual void play(); // on after stop()
    virtual void stop();
    virtual void restart(bool includeDelay = false);
    virtual void complete(Animation::Events = Animation::Silent);
    virtual void kill();
    static void describe(Describe<BaseAnimation>&);

protected:
    virtual void build() = 0; // its timelines, and where everything stands at first
    virtual bool isEquipped() const { return true; } // it has what it moves; the data choose the class, not the objects
    virtual bool isTracked() const { return true; }

    Timeline& timeline(double delay = 0);
    Timeline& mainTimeline(double delay = 0); // tells the waiting callers
    using Then = Callback<Animation&>;
    static Ref<Tween> step(display::DisplayObject& object, double seconds, std::vector<Change> changes, Ease ease = {},
        Then then = {}, double delay = 0);
    static Value by(double distance); // from where it is then

private:
    void trackTween(const Ref<Animation>&);

    Callback<> _onComplete;
    processes::BaseProcessManager* _processManager = nullptr; // while it begins
    std::vector<Ref<Timeline>> _timelines;
};

}
