#include "help/ConfirmFullscreenDialogViewMediator.h"
#include "device/Window.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

void ConfirmFullscreenDialogViewMediator::viewLoaded()
{
    const bool isFull = _window->isFullScreen();
    if (auto* title = getLocLabel("title"))
        title->setText(isFull ? "{UI.ConfirmFullscreenTitle2}" : "{UI.ConfirmFullscreenTitle1}");
    if (auto* subtitle = getLocLabel("subtitle"))
        subtitle->setText(isFull ? "{UI.ConfirmFullscreenSubtitle2}" : "{UI.ConfirmFullscreenSubtitle1}");
}

void ConfirmFullscreenDialogViewMediator::registerListeners()
{
    addButtonListeners("yesButton", &ConfirmFullscreenDialogViewMediator::change);
    addButtonListeners("noButton", &ConfirmFullscreenDialogViewMediator::onCloseClick);
}

void ConfirmFullscreenDialogViewMediator::change()
{
    _window->setFullScreen(!_window->isFullScreen());
    onCloseClick();
}

}
