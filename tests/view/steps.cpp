#include "display/Display.h"
#include "kit/Button.h"
#include "walk/Walk.h"

namespace {

// Finds all buttons that can be tapped, on any layer.
void findButtons(display::Container& container, display::Stage& stage, std::vector<Ref<kit::Button>>& found)
{
    for (int i = 0; i < container.numChildren(); ++i) {
        auto* inner = dynamic_cast<display::Container*>(container.childAt(i));
        if (!inner || !inner->visible())
            continue;
        auto* button = dynamic_cast<kit::Button*>(inner);
        if (!button) {
            findButtons(*inner, stage, found);
            continue;
        }
        const Point middle{button->actualWidth() / 2, button->actualHeight() / 2};
        const display::DisplayObject* hit = button->isEnabled() ? stage.hitTest(button->toStage(middle)) : nullptr;
        while (hit && hit != button)
            hit = hit->parent();
        if (hit)
            found.push_back(button);
    }
}

}

static const Steps steps([](Walk& walk) {
    display::Stage& stage = walk.get<display::Display>().stage();
    std::vector<Ref<kit::Button>> buttons;
    findButtons(stage, stage, buttons);
    for (int i = 0; i < 3 && !buttons.empty(); ++i) {
        const Ref<kit::Button> button = buttons[size_t(walk.pick(int(buttons.size())))];
        walk.may("taps " + (button->name().empty() ? "a button" : button->name()),
            [button] { button->dispatch(display::EventType::Triggered); });
    }
});
