#include "view/BaseDialog2ViewMediator.h"
#include "base/Error.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "kit/Button.h"
#include "sounds/Presses.h"

namespace mediator {

void BaseDialog2ViewMediator::postConstruct()
{
    BaseViewMediator::postConstruct();
    if (!dynamic_cast<view::BaseDialog2View*>(&mediated()))
        throw std::logic_error(classSimpleName(*this) + " is mapped to something that is no BaseDialog2View");
}

void BaseDialog2ViewMediator::internalRegisterListeners()
{
    listen(getControl<kit::Button>("closeButton", true), display::EventType::Triggered, &BaseDialog2ViewMediator::onCloseClick);
    if (display::Stage* stage = view().stage(); stage && !_hasTap) {
        _hasTap = true;
        stage->gestures().tap(view(), 3, bind(&BaseDialog2ViewMediator::onCloseClick));
    }
    registerListeners();
}

void BaseDialog2ViewMediator::onCloseClick()
{
    closeDialog();
}

void BaseDialog2ViewMediator::closeDialog()
{
    if (!isDisposed()) // the action of a button may have closed all dialogs already
        view().removeFromParent(true);
    if (!std::exchange(_hasClicked, true) && !sounds::Presses::hasClicked()) // once, however it closes
        playSound(sounds::clickSound);
}

void BaseDialog2ViewMediator::playSound(const char* id) const
{
    _sounds->playSoundFromList(id);
}

}
