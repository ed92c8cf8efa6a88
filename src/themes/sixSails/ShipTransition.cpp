#include "sixSails/ShipTransition.h"
#include "time/Tween.h"

namespace view {

ZazorevoViZevUdedoTransitionView::ZazorevoViZevUdedoTransitionView(const SlotsOutcome* outcome)
    : BonusScreen("ZazorevoViZevUdedo", "slots/ZazorevoViZevUdedo/zazorevoViZevUdedoTransitionLayout.json")
    , outcome(outcome)
{
    _showActivity = !outcome; // on the way back the quay stays in view until the ship is there
}

void ZazorevoViZevUdedoTransitionView::layoutComplete()
{
    BonusScreen::layoutComplete();
    if (const auto* background = getControl("background"))
        setClipRect(background->bounds(this));
}

}

namespace mediator {

void ZazorevoViZevUdedoTransitionMediator::registerListeners()
{
    listen(*_hideTransition, [this] { view().removeFromParent(true); });
}

void ZazorevoViZevUdedoTransitionMediator::layoutComplete()
{
    constexpr double wayThere = 3, wayBack = 1; // seconds
    ambientAnimation();
    setShownIfThere("bonusWin", false);
    if (!view().outcome) {
        shipMovement();
        later(wayThere, [this] { _game->dispatch(); });
        return;
    }
    setShownIfThere("loading", false);
    _hideGame->dispatch();
    later(wayBack, [this] { view().removeFromParent(true); });
}

void ZazorevoViZevUdedoTransitionMediator::ambientAnimation()
{
    struct Sway {
        const char* control;
        double growth, seconds;
        Ease ease;
        bool isWide; // grows only in width, and only once
    };
    const Sway sways[] = {{"clouds", 0.2, 20, ease::linear, true}, {"mist", 0.1, 20, ease::linear, false},
        {"mist2", 0.2, 20, ease::linear, false}, {"wavesBackFull", 0.01, 8, ease::sineInOut, false},
        {"wavesMiddle", 0.1, 6, ease::sineInOut, false}, {"wavesFront", 0.2, 4, ease::sineInOut, false}};
    for (const Sway& sway : sways) {
        auto* control = getControl(sway.control, true);
        if (!control)
            continue;
        std::vector<Change> end{{"scaleX", control->scaleX() + sway.growth}};
        if (!sway.isWide)
            end.push_back({"scaleY", control->scaleY() + sway.growth});
        localProcessManager().tweens.addUntracked(Tween::to(
            *control, sway.seconds, std::move(end), {.ease = sway.ease, .repeat = sway.isWide ? 0 : -1, .yoyo = !sway.isWide}));
    }
}

void ZazorevoViZevUdedoTransitionMediator::shipMovement()
{
    if (auto* ship = getControl("ship", true)) {
        localProcessManager().tweens.addUntracked(
            Tween::to(*ship, 5, {{"x", ship->x() + 12}, {"y", ship->y() + 8}, {"rotation", 0.014}},
                {.ease = ease::sineInOut, .repeat = -1, .yoyo = true}));
    }
}

}
