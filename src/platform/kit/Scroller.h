#pragma once
#include "kit/Control.h"
#include "kit/Direction.h"
#include "kit/FingerTrack.h"
#include "kit/Hold.h"
#include "kit/Padding.h"
#include "kit/ScrollAxis.h"
#include "kit/Skins.h"
#include "time/FrameClock.h"
#include <array>
#include <functional>

class Animation;

namespace kit {

class PagedRange;
class Scroller;

// Auto: a bar if necessary, On: always a bar, Off: only code can scroll.
enum class ScrollPolicy : unsigned char { Auto, On, Off };
// Touch: dragging and throwing, Mouse: wheel and bars.
enum class InteractionMode : unsigned char { Touch, Mouse, Both };
// Float: in front of the content while it moves, Fixed: beside the content.
enum class ScrollBarDisplayMode : unsigned char { Float, Fixed, None };

// The content that a scroller moves. Objects in the scroller are children of it.
class ScrollContent : public display::Container {
public:
    Scroller* owner() const { return _owner; }

private:
    friend class Scroller;
    Scroller* _owner = nullptr;
};

// Shows a part of a larger content. The player scrolls by dragging, throwing, turning the wheel or with the bars. Positions are
// in the scroller's own units, from the beginning of the content.
// A movement sends "scrollStart", then "scroll" with each new position, and "scrollComplete" when it is at rest. If nothing has
// moved, it sends nothing.
class Scroller : public Control, public Animatable {
public:
    // Setting a position takes effect at once and only sends "scroll". It is clamped at the next validation, so it can be set
    // before there is any content.
    double horizontalScrollPosition() const { return _axes[0].position(); }
    void setHorizontalScrollPosition(double position) { write(0, position); }
    double verticalScrollPosition() const { return _axes[1].position(); }
    void setVerticalScrollPosition(double position) { write(1, position); }
    double maxHorizontalScrollPosition() const { return _axes[0].maximum(); }
    double maxVerticalScrollPosition() const { return _axes[1].maximum(); }
    // A page is as large as the visible part.
    int verticalPageCount() const { return _axes[1].pageCount(); }
    int horizontalPageIndex() const { return _axes[0].pageIndex(); }
    int verticalPageIndex() const { return _axes[1].pageIndex(); }

    void scrollTo(double x, double y, double seconds = 0); // unset keeps an axis
    virtual void scrollToPageIndex(int horizontal, int vertical, double seconds = 0); // -1 keeps an axis
    void stopScrolling();
    bool isScrolling() const { return _isScrolling; } // from "scrollStart" to "scrollComplete"
    static Scroller* ownerOf(const display::DisplayObject& parent); // the scroller whose content this is, or null

    ScrollPolicy horizontalScrollPolicy() const { return _policies[0]; }
    void setHorizontalScrollPolicy(ScrollPolicy policy) { change(_policies[0], policy); }
    ScrollPolicy verticalScrollPolicy() const { return _policies[1]; }
    void setVerticalScrollPolicy(ScrollPolicy policy) { change(_policies[1], policy); }
    InteractionMode interactionMode() const { return _interactionMode; }
    void setInteractionMode(InteractionMode mode) { change(_interactionMode, mode); }
    ScrollBarDisplayMode scrollBarDisplayMode() const { return _scrollBarDisplayMode; }
    void setScrollBarDisplayMode(ScrollBarDisplayMode mode) { change(_scrollBarDisplayMode, mode); }
    double wheelStep() const { return _wheelStep; } // the distance for one notch; 0: depends on the content
    void setWheelStep(double);
    bool clipContent() const { return _clipContent; }
    void setClipContent(bool clip) { change(_clipContent, clip); }
    const Padding& padding() const { return _padding; } // around content and bars
    virtual void setPadding(const Padding&);
    enum Look { Normal, Disabled }; // without a skin for Disabled, the normal one is used
    const Ref<display::DisplayObject>& backgroundSkin(Look look = Normal) const { return _backgrounds[look]; }
    void setBackgroundSkin(Ref<display::DisplayObject>, Look = Normal);

    // The default is a SimpleScrollBar.
    using ScrollBarFactory = std::function<Ref<PagedRange>()>;
    void setHorizontalScrollBarFactory(ScrollBarFactory factory) { setBarFactory(0, std::move(factory)); }
    void setVerticalScrollBarFactory(ScrollBarFactory factory) { setBarFactory(1, std::move(factory)); }

    void touched(const display::TouchEvent&) override;
    void wheeled(display::WheelEvent&) override;
    void advanceTime(double seconds) override;
    static void describe(Describe<Scroller>&);

protected:
    explicit Scroller(Ref<ScrollContent>);
    ~Scroller() override;
    void disposing() override;
    void draw() override;
    void interrupted() override;
    bool ownsItsArea() const override { return true; }

    // For subclasses. measureContent() returns the content's size if this much is visible; it may choose lengths that are unset.
    virtual Size measureContent(Size view) = 0;
    virtual void showContent(const Rect& seen) { (void)seen; } // updates the visible part, which is given in the content's units
    virtual double contentStep(Direction) const { return 48; } // for a notch of the wheel and a press on a bar's button

    ScrollContent& holder() { return *_holder; }
    const ScrollContent& holder() const { return *_holder; }
    Size viewSize() const { return {_axes[0].page(), _axes[1].page()}; }
    // Must be called when content before the visible part has grown, so that the visible part stays where it is.
    void shiftContent(double x, double y);

private:
    template <class T> void change(T& member, T value)
    {
        if (member == value)
            return;
        member = value;
        invalidate(Dirty::Styles);
    }

    // Drawing. Axis 0 is horizontal and axis 1 vertical, and so are their bars.
    void measure();
    void layOut();
    bool needsBar(int axis) const;
    PagedRange* makeBar(int axis);
    double barThickness(int axis) const; // the room that the bar takes from the content
    double roomAround(int axis) const; // the room that padding and bars take from the content
    void refreshBars();
    void showBars(bool isMoving);
    void setBarFactory(int axis, ScrollBarFactory);

    // Moving
    void write(int axis, double position);
    bool follows(int axis) const { return _policies[size_t(axis)] != ScrollPolicy::Off && _axes[size_t(axis)].maximum() > 0; }
    bool isForUs(int axis, double way) const;
    void grab(int finger);
    void pull(Point by);
    void letGo(Point speed);
    void moved();
    void settle(); // sends the final events when nothing moves any more
    Point position() const { return {_axes[0].position(), _axes[1].position()}; }

    Ref<display::Container> _backdrop; // null without a background
    const Ref<display::Container> _window; // clips the content
    const Ref<ScrollContent> _holder;
    std::array<ScrollAxis, 2> _axes;
    std::array<ScrollPolicy, 2> _policies{};
    std::array<Ref<PagedRange>, 2> _bars; // made when first needed
    std::array<ScrollBarFactory, 2> _barFactories;
    std::array<bool, 2> _takesRoom{}; // the bar takes room from the content
    std::array<double, 2> _thickness{}; // of the bars, in the present layout
    std::array<Ref<Animation>, 2> _fades;
    InteractionMode _interactionMode = InteractionMode::Touch;
    ScrollBarDisplayMode _scrollBarDisplayMode = ScrollBarDisplayMode::Float;
    double _wheelStep = 0;
    bool _clipContent = true;
    Padding _padding;
    Skins _backgrounds{2};

    Hold _hold;
    FingerTrack _track;
    Point _pressedAt;
    bool _isDragged = false, _isWheeled = false;
    int _heldBars = 0;
    bool _isScrolling = false;
};

}

template <> inline constexpr auto Names<kit::ScrollPolicy> = texts("auto", "on", "off");
template <> inline constexpr auto Names<kit::InteractionMode> = texts("touch", "mouse", "both");
template <> inline constexpr auto Names<kit::ScrollBarDisplayMode> = texts("float", "fixed", "none");
