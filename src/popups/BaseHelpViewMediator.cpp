#include "popups/BaseHelpViewMediator.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "time/Tween.h"

namespace mediator {

namespace {

constexpr double padding = 15, barHeight = 0.15; // barHeight: share of the screen that the bar above lobbies and games takes

}

void BaseHelpViewMediator::viewLoaded()
{
    HelpOverlayMediator::viewLoaded();
    std::ranges::copy_if(view().data(), std::back_inserter(_pages), [this](const auto& page) { return isWanted(page); });
    if (_pages.empty())
        exit();
}

void BaseHelpViewMediator::layoutComplete()
{
    for (const char* name : {"nextButton", "backButton"}) {
        if (!view().showButtons)
            setShownIfThere(name, false);
    }
    showPage(0);
    HelpOverlayMediator::layoutComplete();
}

void BaseHelpViewMediator::say(const std::string& message)
{
    write("helpMessage", message);
}

void BaseHelpViewMediator::pointAt(const view::HelpPage& page, display::DisplayObject& control)
{
    if (_pages.size() == 1)
        setNextText("OK");
    if (page.controlClick)
        listen(control, display::EventType::Touch, &BaseHelpViewMediator::controlTouched);

    const HelpHole hole(control);
    const HelpHole frame(
        Rect{hole.area.x - padding, hole.area.y - padding, hole.area.width + 2 * padding, hole.area.height + 2 * padding});
    if (display::DisplayObject* shown = getControl("tutorialButtonMaskFrame")) {
        spread(*shown, frame.area);
        shown->setVisible(true);
    }
    if (display::DisplayObject* group = getControl("helpMessageGroup")) {
        const Size stage = view().stage()->size();
        Point place = frame.placeFor({group->width(), group->height()}, stage);
        const bool isBeside = place.x + group->width() <= frame.area.x || place.x >= frame.area.x + frame.area.width;
        if (isBeside && !view().overHUD)
            place.y = std::max(place.y, barHeight * stage.height); // keep the text below the bar
        const double below = frame.area.y + frame.area.height;
        const auto* bubble = getControl("whiteBackground", true);
        const bool covers = !isBeside && place.y < below && place.y + group->height() > frame.area.y;
        const double lowest = bubble ? stage.height - bubble->height() * group->scaleY() : 0;
        const bool isCut = covers && lowest > below - 2 * padding;
        if (isCut)
            place.y = lowest; // no room for the whole group: the otter stands beside the speech bubble, not below it
        turnBubble(place.x < frame.area.x);
        placeSpeaker(isCut ? bubble : nullptr);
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
}

void BaseHelpViewMediator::placeSpeaker(const display::DisplayObject* besideBubble)
{
    constexpr double step = 0.85; // of the speaker's width
    for (const bool isRight : {false, true}) {
        display::DisplayObject* speaker = getControl(isRight ? "rightKes" : "leftKes", true);
        if (!speaker)
            continue;
        const Point home = _homes.try_emplace(speaker, speaker->x(), speaker->y()).first->second;
        speaker->setX(home.x + (besideBubble ? speaker->width() * (isRight ? step : -step) : 0));
        speaker->setY(besideBubble ? besideBubble->height() - speaker->height() : home.y);
        speaker->setVisible(isRight == _isTurnedRight);
    }
}

void BaseHelpViewMediator::controlTouched(const display::TouchEvent& event)
{
    if (event.touch(event.currentTarget(), display::TouchPhase::Ended))
        exit();
}

}
