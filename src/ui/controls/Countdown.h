#pragma once
#include "view/BaseView.h"

class Tween;

namespace display {
class Canvas;
class Quad;
}

namespace ui::controls {

// Shows the remaining time, in colours from green over yellow to red.
class Countdown : public view::BaseView {
public:
    void play(double seconds, Callback<> completed = {}, Callback<> updated = {}); // starts from the beginning
    void complete(bool skipRendering = false, bool suppressCallbacks = false); // jumps to the end, which is always drawn
    double progress() const { return _progress; } // the share of the time that has passed

protected:
    explicit Countdown(const char* layout);
    template <class T> static void describeRun(Describe<T>&);
    void layoutComplete() override; // derived classes find their controls before they call this
    void removeFromStage() override { complete(false, true); }
    void disposing() override;

    virtual void show(double progress) = 0;
    virtual void recolor(Color) = 0;
    void setColor(Color); // only notifies if the colour has changed
    bool hasBegun() const { return bool(_run); }

    static constexpr Color green = 0x22E62C, yellow = 0xFFDE00, red = 0xFF190D;

private:
    Ref<Tween> _run;
    double _progress = 0;
    std::optional<Color> _color;
};

// A disc that empties clockwise.
class TimerPie : public Countdown {
public:
    TimerPie()
        : Countdown("timerPieLayout.json")
    {
    }
    double timerPercent() const { return 1 - progress(); } // the share of the time that is left
    static void describe(Describe<TimerPie>&);

private:
    void layoutComplete() override;
    void show(double progress) override;
    void recolor(Color) override;

    double _radius = 50;
    Weak<display::Canvas> _fill, _mask;
};

// A spark that moves along a track and burns it away.
class TimerBall : public Countdown {
public:
    TimerBall()
        : Countdown("timerBallLayout.json")
    {
    }
    static void describe(Describe<TimerBall>&);

private:
    void layoutComplete() override;
    void show(double progress) override;
    void recolor(Color) override;

    std::vector<Weak<display::Quad>> _track; // clockwise from the middle of the top
    Weak<display::DisplayObject> _rail, _fuse; // the whole track, and the spark
};

}
