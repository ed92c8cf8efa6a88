#include "mediator/BaseHelpViewMediator.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "model/PlayerModel.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

namespace {

constexpr double padding = 15;

}

void BaseHelpViewMediator::showTutorial(bool shows)
{
    if (player)
        player->showingTutorial = shows;
}

void BaseHelpViewMediator::click() const
{
    if (_sounds)
        _sounds->playSoundFromList("UI_Global_Click_Default");
}

void BaseHelpViewMediator::viewLoaded()
{
    showTutorial(true);
    viewLayout::ViewLayout* caller = view().callerLayout();
    for (const view::HelpPage& page : view().data()) {
        display::DisplayObject* control = caller ? caller->getControlNoWarn(page.controlId) : nullptr;
        if (!page.controlId.empty() && (page.showInvisible || (control && control->visible())))
            _pages.push_back(page);
    }
    if (_pages.empty()) {
        exit();
        return;
    }
    showPage();
    if (auto* button = getButton("backButton", true))
        button->setEnabled(false);
}

void BaseHelpViewMediator::registerListeners()
{
    auto add = [&](const char* name, void (BaseHelpViewMediator::*triggered)()) {
        if (hasControl(name))
            addButtonListeners(name, triggered);
    };
    add("nextButton", &BaseHelpViewMediator::next);
    add("backButton", &BaseHelpViewMediator::back);
    add("exitButton", &BaseHelpViewMediator::exit);
}

void BaseHelpViewMediator::layoutComplete()
{
    for (const char* name : {"nextButton", "backButton"}) {
        if (display::DisplayObject* button = getControl(name, true); button && !view().showButtons)
            button->setVisible(false);
    }
    placePage();
    playHelper(true);
    if (display::DisplayObject* group = getControl("helpGroup"))
        Tween::fromTo(*group, 0.8, {{"alpha", 0}}, {{"alpha", 1}});
}

void BaseHelpViewMediator::showPage()
{
    if (auto* label = getLocLabel("helpMessage"))
        label->setPlainText(util::i18n::Translation::get("Help", _pages[_page].message));
}

void BaseHelpViewMediator::placePage()
{
    if (auto* button = getButton("nextButton", true); button && _pages.size() == 1)
        button->setPlainText("OK");
    const view::HelpPage& page = _pages[_page];
    viewLayout::ViewLayout* caller = view().callerLayout();
    display::DisplayObject* control = caller ? caller->getControlNoWarn(page.controlId) : nullptr;
    if (!control)
        return;
    if (page.controlClick)
        listen(*control, display::EventType::Touch, &BaseHelpViewMediator::controlTouched);

    const HelpHole hole(*control);
    const HelpHole frame(
        Rect{hole.area.x - padding, hole.area.y - padding, hole.area.width + 2 * padding, hole.area.height + 2 * padding});
    if (display::DisplayObject* shown = getControl("tutorialButtonMaskFrame")) {
        shown->setX(frame.area.x);
        shown->setY(frame.area.y);
        shown->setWidth(frame.area.width);
        shown->setHeight(frame.area.height);
        shown->setVisible(true);
    }
    if (display::DisplayObject* group = getControl("helpMessageGroup")) {
        const Point place = frame.placeFor({group->width(), group->height()}, view().stage()->size());
        turnBubble(place.x < frame.area.x);
        Tween::to(*group, 0.6, {{"x", place.x}, {"y", place.y}});
    }
    if (display::DisplayObject* message = getControl("helpMessage"))
        Tween::fromTo(*message, 1, {{"alpha", 0}}, {{"alpha", 1}});
    hole.cover(view());
}

void BaseHelpViewMediator::turnBubble(bool toRight)
{
    if (std::exchange(_isTurnedRight, toRight) == toRight)
        return;
    if (display::DisplayObject* bubble = getControl("whiteBackground")) {
        const double way = std::abs(bubble->width()) + 15;
        bubble->setScaleX(-bubble->scaleX());
        bubble->setX(bubble->x() + (toRight ? way : -way));
    }
    if (display::DisplayObject* mascot = getControl("rightKes", true))
        mascot->setVisible(toRight);
    if (display::DisplayObject* mascot = getControl("leftKes", true))
        mascot->setVisible(!toRight);
}

void BaseHelpViewMediator::playHelper(bool plays) const
{
    viewLayout::ViewLayout* caller = view().callerLayout();
    const std::string name = "helper" + std::to_string(_page);
    auto* helper = caller ? caller->getControl<ui::controls::AnimatedDisplayObjectContainer>(name, true) : nullptr;
    if (!helper)
        return;
    helper->setVisible(plays);
    if (plays && helper->hasAnimation("help"))
        helper->play("help");
}

void BaseHelpViewMediator::next()
{
    playHelper(false);
    click();
    if (++_page >= _pages.size()) {
        exit();
        return;
    }
    showPage();
    if (auto* button = getButton("nextButton", true); button && _page + 1 == _pages.size())
        button->setLabel("{UI.generic_ok}");
    if (auto* button = getButton("backButton", true))
        button->setEnabled(true);
    placePage();
    playHelper(true);
}

void BaseHelpViewMediator::back()
{
    if (_page == 0)
        return;
    playHelper(false);
    --_page;
    click();
    showPage();
    if (auto* button = getButton("backButton", true); button && _page == 0)
        button->setEnabled(false);
    if (auto* button = getButton("nextButton", true)) {
        button->setEnabled(true);
        button->setLabel("{UI.generic_next}");
    }
    placePage();
    playHelper(true);
}

void BaseHelpViewMediator::controlTouched(const display::TouchEvent& event)
{
    if (event.touch(event.currentTarget(), display::TouchPhase::Ended))
        exit();
}

void BaseHelpViewMediator::exit()
{
    playHelper(false);
    view().closeSignal.dispatch();
    showTutorial(false);
    view().removeFromParent(true);
}

}
