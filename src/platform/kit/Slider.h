#pragma once
#include "kit/Forward.h"
#include "kit/Hold.h"
#include "kit/Range.h"
#include <array>

namespace kit {

enum class TrackLayout : unsigned char { Single, Split }; // one track, or one on each side of the thumb

// The base of sliders and scroll bars: a value that the player changes with a thumb. Sends "beginInteraction" and
// "endInteraction" when a press begins and ends. The parts are buttons only for their looks: the control handles all touches.
class ThumbRange : public RangeControl {
public:
    Button& thumb() { return part(Thumb); }
    double step() const { return _step; } // 0: none
    void setStep(double);

    void touched(const display::TouchEvent&) override;
    display::DisplayObject* hitTest(Point local) override; // parts may reach beyond the control
    static void describe(Describe<ThumbRange>&);

protected:
    enum Part { MinimumTrack, MaximumTrack, Decrement, Increment, Thumb, NumParts, None = NumParts }; // the last one lies on top

    // The style name of a part is this name, "-" and the part's own name.
    ThumbRange(const char* styleName, std::initializer_list<Part>);
    ~ThumbRange() override;
    void disposing() override;
    void interrupted() override { finish(); }
    bool ownsItsArea() const override { return true; }
    void draw() override;

    Button& part(Part); // created at the first call
    TrackLayout trackLayout() const { return _trackLayout; }
    void setTrackLayout(TrackLayout);

    // For subclasses. Positions count from the end where the minimum is.
    virtual bool isBackwards() const { return false; } // the minimum is on the right or at the bottom
    virtual double thumbShare() const { return unset; } // the smallest part of the track that the thumb covers
    virtual double allowed(double value) const { return value; } // the value that a drag selects instead
    virtual void press(Part, double place) = 0; // a press on any part but the thumb
    virtual void letGo() { }
    void grabThumb(double place); // moves the thumb's middle there; from then on it follows the finger
    double thumbPlace() const;
    double thumbLength() const { return lengthOf(Thumb); }

    double _minimumPadding = 0, _maximumPadding = 0; // between the ends of the track and those of the thumb's way

private:
    struct Way {
        double begin, length;
    };
    Way track() const; // between the buttons at the ends
    Way thumbWay() const; // the positions that the thumb's beginning can have
    double length() const { return direction() == Direction::Horizontal ? actualWidth() : actualHeight(); }
    double lengthOf(Part) const;
    double placeOf(Point local) const;
    void place(Part, double begin);
    bool shows(Part) const;
    Part partAt(Point local) const;

    void begin(const display::Touch&);
    void dragTo(double place);
    void finish();
    void refreshStates();
    void measure();
    void forgetLengths();

    const char* const _styleName;
    std::array<Ref<Button>, NumParts> _parts;
    const std::vector<Part> _neededParts;
    TrackLayout _trackLayout = TrackLayout::Single;
    std::optional<Direction> _laidOutAs;
    double _step = 0;

    Hold _hold;
    bool _isInteracting = false;
    Part _pressed = None, _hovered = None;
    Call _pointerCheck;
    std::optional<double> _grabbedAt; // the finger's distance from the thumb's beginning
};

// A value that the player selects is rounded to whole steps from the minimum, or to the maximum. A vertical slider has its
// minimum at the bottom. A press beside the thumb moves the thumb there.
class Slider : public ThumbRange {
public:
    Slider();
    Button& minimumTrack() { return part(MinimumTrack); }
    Button& maximumTrack() { return part(MaximumTrack); }
    using ThumbRange::setTrackLayout;
    using ThumbRange::trackLayout;
    double minimumPadding() const { return _minimumPadding; } // if negative, the thumb can go beyond the end of the track
    void setMinimumPadding(double);
    double maximumPadding() const { return _maximumPadding; }
    void setMaximumPadding(double);
    static void describe(Describe<Slider>&);

protected:
    bool isBackwards() const override { return direction() == Direction::Vertical; }
    double allowed(double value) const override;
    void press(Part, double place) override;
};

// The base of scroll bars. The thumb's length shows how much of the content is visible.
class PagedRange : public ThumbRange {
public:
    double page() const { return _page; } // the visible length; a press beside the thumb scrolls by this much
    void setPage(double);
    static void describe(Describe<PagedRange>&);

protected:
    using ThumbRange::ThumbRange;
    double thumbShare() const override;
    void press(Part, double place) override;
    void letGo() override { _repeating.cancel(); }

private:
    void move(Part, double place);

    double _page = 0;
    Call _repeating;
};

class SimpleScrollBar : public PagedRange {
public:
    SimpleScrollBar();
};

// A scroll bar with a button at each end, which scrolls by one step.
class ScrollBar : public PagedRange {
public:
    ScrollBar();
    Button& decrementButton() { return part(Decrement); }
    Button& incrementButton() { return part(Increment); }
    Button& minimumTrack() { return part(MinimumTrack); }
    Button& maximumTrack() { return part(MaximumTrack); }
    using ThumbRange::setTrackLayout;
    using ThumbRange::trackLayout;
    static void describe(Describe<ScrollBar>&);
};

}

template <> inline constexpr auto Names<kit::TrackLayout> = texts("single", "split");
