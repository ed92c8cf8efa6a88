#pragma once
#include "display/Touch.h"
#include "view/BaseView.h"

namespace model {
class ZAZSlotsPlayerModel;
}

// What the screens of the hold'em lobby share.
namespace mediator {

// One job of a screen, made for it and as long there.
class ScreenPart : public Scoped, public view::ControlGetters<ScreenPart> {
public:
    viewLayout::ViewLayout& layout() const { return _view.layout(); }

protected:
    explicit ScreenPart(view::BaseView& view)
        : _view(view)
    {
    }
    view::BaseView& view() const { return _view; }
    FrameClock& clock() override { return _view.clock(); }

private:
    view::BaseView& _view;
};

inline void setShown(display::DisplayObject* control, bool isShown)
{
    if (control)
        control->setVisible(isShown);
}

// For listen(*area, EventType::Touch, atEndOf(*area, ...)): when a touch on the area has ended.
template <class F> auto atEndOf(display::DisplayObject& area, F function)
{
    return [&area, function](const display::TouchEvent& event) {
        if (event.touch(&area, display::TouchPhase::Ended))
            function();
    };
}

// What belongs to the area under the pointer plays "onHover", once, and "offHover" when the pointer is gone. Fingers don't hover.
class Hover {
public:
    void touched(const display::TouchEvent&, const display::DisplayObject& area, display::DisplayObject& animated);
    void leave();

private:
    Weak<display::DisplayObject> _animated;
};

// A currency by its code. The premium one has two.
bool isPremium(std::string_view currency);
double balanceOf(const model::ZAZSlotsPlayerModel&, std::string_view currency);

std::string titleOf(std::string_view theme); // "LampCup" is "Lamp Cup"
std::string categoryName(const Value& stakeCategory);

}
