#include "popups/HelpOverlayMediator.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "player/PlayerModel.h"
#include "sounds/Presses.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

void HelpOverlayMediator::showTutorial(bool shows)
{
    if (player)
        player->showingTutorial = shows;
    _stage = shows ? _celebrations->take() : view::Stage();
}

void HelpOverlayMediator::viewLoaded()
{
    showTutorial(true);
}

void HelpOverlayMediator::registerListeners()
{
    auto add = [&](const char* name, auto triggered) {
        if (hasControl(name))
            addButtonListeners(name, triggered);
    };
    add("nextButton", [this] { turn(1); });
    add("backButton", [this] { turn(-1); });
    add("exitButton", [this] { exit(); });
    if (display::Stage* stage = view().stage())
        stage->gestures().tap(view(), 3, bind([this] { // as in dialogs
            sounds::Presses::pressed();
            exit();
        }));
}

void HelpOverlayMediator::layoutComplete()
{
    if (display::DisplayObject* group = getControl("helpGroup"))
        Tween::fromTo(*group, 0.8, {{"alpha", 0}}, {{"alpha", 1}});
}

void HelpOverlayMediator::turn(int by)
{
    if (pages().empty() || (by < 0 && _page == 0))
        return;
    playHelper(false);
    if (_page + by < pages().size())
        showPage(_page + by);
    else
        pagesRead();
}

void HelpOverlayMediator::showPage(size_t page)
{
    _page = page;
    const view::HelpPage& shown = pages()[page];
    if (auto* button = getButton("backButton", true))
        button->setEnabled(page > 0);
    if (auto* button = getButton("nextButton", true))
        button->setLabel(page + 1 == pages().size() ? "{UI.generic_ok}" : "{UI.generic_next}");
    say(util::i18n::Translation::get("Help", shown.message));
    if (const Ref<display::DisplayObject> control = controlOf(shown)) {
        control->dispatch("explain"); // the screen can bring it into view
        pointAt(shown, *control);
    }
    playHelper(true);
}

void HelpOverlayMediator::setNextText(const char* text) const
{
    writeIfThere("nextButton", text);
}

bool HelpOverlayMediator::isWanted(const view::HelpPage& page) const
{
    const display::DisplayObject* control = controlOf(page);
    return !page.controlId.empty() && (page.showInvisible || (control && control->visible()));
}

display::DisplayObject* HelpOverlayMediator::controlOf(const view::HelpPage& page) const
{
    viewLayout::ViewLayout* caller = view().callerLayout();
    return caller ? caller->getControlNoWarn(page.controlId) : nullptr;
}

void HelpOverlayMediator::playHelper(bool plays) const
{
    viewLayout::ViewLayout* caller = view().callerLayout();
    auto* helper = caller ? caller->getControl<ui::controls::AnimatedDisplayObjectContainer>(this->helper(), true) : nullptr;
    if (!helper)
        return;
    helper->setVisible(plays);
    if (plays && helper->hasAnimation("help"))
        helper->play("help");
}

void HelpOverlayMediator::exit()
{
    playHelper(false);
    view().closeSignal.dispatch();
    showTutorial(false);
    view().removeFromParent(true);
}

}
