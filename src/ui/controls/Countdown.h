#pragma once
#include "view/BaseView.h"

class Timeline;

namespace display {
class Canvas;
class Quad;
}

namespace ui::controls {

// Shows how time runs out: from green over yellow to red.
class Countdown : public view::BaseView {
public:
    void play(double seconds, Callback<> completed = {}, Callback<> updated = {}); // from the beginning
    void complete(bool skipRendering = false, bool suppressCallbacks = false); // to its end; it is always drawn
    double progress() const; // the share of the time that is over

protected:
    explicit Countdown(const char* layout);
    void layoutComplete() override;
    void removeFromStage() override { complete(false, true); }
    void disposing() override;

    virtual void begin(Timeline&, double seconds) = 0; // adds what moves by itself
    virtual void show(double progress) = 0;
    virtual void over() { }
    virtual void colour(Color) = 0;
    void setColour(Color); // tells of another one only

    static constexpr Color green = 0x22E62C, yellow = 0xFFDE00, red = 0xFF190D;

private:
    Ref<Timeline> _run;
    std::optional<Color> _colour;
};

// A disc that empties as a clock's hand goes round.
class TimerPie : public Countdown {
public:
    TimerPie()
        : Countdown("timerPieLayout.json")
    {
    }
    double timerPercent() const { return 1 - progress(); } // what is left

private:
    void layoutComplete() override;
    void begin(Timeline&, double seconds) override;
    void show(double progress) override;
    void colour(Color) override;

    double _radius = 50;
    display::Canvas *_fill = nullptr, *_mask = nullptr; // of the layout
};

// A spark that runs round a track and burns it away.
class TimerBall : public Countdown {
public:
    TimerBall()
        : Countdown("timerBallLayout.json")
    {
    }

private:
    void layoutComplete() override;
    void begin(Timeline&, double seconds) override;
    void show(double progress) override;
    void over() override;
    void colour(Color) override;

    std::vector<display::Quad*> _track; // of the layout: from the middle of the top clockwise
    display::DisplayObject* _fuse = nullptr;
};

}
