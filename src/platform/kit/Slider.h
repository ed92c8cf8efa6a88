#pragma once
#include "kit/Forward.h"
#include "kit/Hold.h"
#include "kit/Range.h"
#include <array>

namespace kit {

enum class TrackLayout : unsigned char { Single, Split }; // one track, or one on each side of the thumb

// A value that the player moves with a thumb. "beginInteraction" and "endInteraction" tell when he takes hold and lets go. The
// parts are buttons for their looks only: the control itself hears the touches and gives them their states.
class ThumbRange : public RangeControl {
public:
    Button& thumb() { return part(Thumb); }
    void setThumb(Ref<Button>);
    double step() const { return _step; } // 0: none
    void setStep(double);

    void touched(const display::TouchEvent&) override;
    display::DisplayObject* hitTest(Point local) override; // parts may stand out
    static void describe(Describe<ThumbRange>&);

protected:
    enum Part { MinimumTrack, MaximumTrack, Decrement, Increment, Thumb, NumParts, None = NumParts }; // the last one lies on top

    // Each part has this style name, with its own behind it.
    ThumbRange(const char* styleName, std::initializer_list<Part>);
    ~ThumbRange() override;
    void disposing() override;
    void interrupted() override { finish(); }
    bool ownsItsArea() const override { return true; }
    void draw() override;

    Button& part(Part); // made when first asked for
    TrackLayout trackLayout() const { return _trackLayout; }
    void setTrackLayout(TrackLayout);

    // What differs between the kinds. Places count from the end at which the minimum is.
    virtual bool isBackwards() const { return false; } // that end is on the right or at the bottom
    virtual double thumbShare() const { return unset; } // of the track, that the thumb covers at least
    virtual double allowed(double value) const { return value; } // what a drag may reach
    virtual void press(Part, double place) = 0; // of anything but the thumb
    virtual void letGo() { }
    void grabThumb(double place); // in its middle; it follows the finger from here on
    double thumbPlace() const;
    double thumbLength() const { return lengthOf(Thumb); }

    double _minimumPadding = 0, _maximumPadding = 0; // between the ends of the track and those of the thumb's way

private:
    struct Way {
        double begin, length;
    };
    Way track() const; // between the buttons at the ends
    Way thumbWay() const; // for the thumb's beginning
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
    std::optional<double> _grabbedAt; // this far from the thumb's beginning
};

// The player's moves are rounded to whole steps from the minimum, and to the maximum. A vertical one has its minimum at the
// bottom. A press beside the thumb brings it there.
class Slider : public ThumbRange {
public:
    Slider();
    Button& minimumTrack() { return part(MinimumTrack); }
    Button& maximumTrack() { return part(MaximumTrack); }
    using ThumbRange::setTrackLayout;
    using ThumbRange::trackLayout;
    double minimumPadding() const { return _minimumPadding; } // below 0 the thumb stands over the end
    void setMinimumPadding(double);
    double maximumPadding() const { return _maximumPadding; }
    void setMaximumPadding(double);
    static void describe(Describe<Slider>&);

protected:
    bool isBackwards() const override { return direction() == Direction::Vertical; }
    double allowed(double value) const override;
    void press(Part, double place) override;
};

// Moves a view over something larger. The thumb is as long as the share that is seen.
class PagedRange : public ThumbRange {
public:
    double page() const { return _page; } // how much is seen at once; a press beside the thumb goes so far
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

// With a button at each end that goes one step.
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
