#pragma once
#include "display/Touch.h"
#include "view/BaseView.h"

namespace model {
class ZAZSlotsPlayerModel;
}

// Shared by the screens of the hold'em lobby.
namespace mediator {

// Does one job of a screen's mediator. It is created with the mediator and disposed with it.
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

// Plays "onHover" once while the mouse is over an area, and "offHover" when it leaves.
class Hover {
public:
    void touched(const display::TouchEvent&, const display::DisplayObject& area, display::DisplayObject& animated);
    void leave();

private:
    Weak<display::DisplayObject> _animated;
};

// The premium currency has two codes.
bool isPremium(std::string_view currency);
double balanceOf(const model::ZAZSlotsPlayerModel&, std::string_view currency);

std::string titleOf(std::string_view theme); // a table's or tournament's name; "LampCup" without a text becomes "Lamp Cup"
std::string categoryName(const Value& stakeCategory);

}
