#include "help/ShowHelpViewMediator.h"
#include "kit/Button.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"

namespace mediator {

void ShowHelpViewMediator::registerListeners()
{
    for (const char* button : {"helpButton", "helpButton2"}) {
        if (hasControl(button))
            addButtonListeners(button, &ShowHelpViewMediator::accept);
    }
    addButtonListeners("exitButton", &ShowHelpViewMediator::closeDialog);
}

void ShowHelpViewMediator::layoutComplete()
{
    setContextText("title", util::i18n::Translation(view().title).get());
}

void ShowHelpViewMediator::accept()
{
    if (std::exchange(_isAccepted, true))
        return;
    auto* content = getControl<ui::controls::AnimatedDisplayObjectContainer>("content");
    if (content && content->hasAnimation("outro"))
        content->play("outro", false, bind(&ShowHelpViewMediator::openHelp));
    else
        openHelp();
}

void ShowHelpViewMediator::openHelp()
{
    view().callback();
    onCloseClick();
}

}
