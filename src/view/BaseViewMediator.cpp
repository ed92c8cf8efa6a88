#include "view/BaseViewMediator.h"
#include "base/Error.h"
#include "base/Log.h"
#include "display/Stage.h"
#include "kit/Button.h"
#include "player/PlayerModel.h"

namespace mediator {

using display::EventType;

void BaseViewMediator::postConstruct()
{
    _view = dynamic_cast<view::BaseView*>(&mediated());
    if (!_view)
        throw std::logic_error(classSimpleName(*this) + " is mapped to something that is no BaseView");
}

void BaseViewMediator::logFunctionCall(const char* name) const
{
    log(Level::DEBUG, classSimpleName(*this) + "::" + name + "()");
}

void BaseViewMediator::onRegister()
{
    logFunctionCall("onRegister");
    if (display::Stage* stage = _view->stage()) {
        listen(*stage, EventType::KeyDown, [this](const display::KeyEvent& key) { onKeyDown(key); });
        listen(*stage, EventType::KeyUp, [this](const display::KeyEvent& key) { onKeyUp(key); });
    }
    listen(_view->addedToStageSignal, [this] { onAddedToStage(); });
    listen(_view->loadedSignal, [this] {
        logFunctionCall("_onViewLoaded");
        viewLoaded();
        if (_view) // the view may have closed itself
            _view->takeProgressStep();
    });
    listen(_view->layoutCompleteSignal, &BaseViewMediator::completed);
    listen(_view->removeFromStageSignal, &BaseViewMediator::removed);
    onMediatorRegister();
}

void BaseViewMediator::onRemove()
{
    logFunctionCall("onRemove");
    onMediatorRemove();
}

void BaseViewMediator::completed()
{
    logFunctionCall("_onLayoutComplete");
    internalRegisterListeners();
    layoutComplete();
    if (!_view || _view->removed())
        return;
    _view->takeProgressStep();
    showHelp();
}

void BaseViewMediator::removed()
{
    onRemoveFromStage();
    layout().dispose();
    if (_helpView)
        std::exchange(_helpView, nullptr)->dispose();
    logFunctionCall("onRemoveAllListeners");
    scope().clear();
}

// Shows the layout's help steps once per player.
void BaseViewMediator::showHelp()
{
    const std::string& name = _view->viewLayoutUrl();
    if (!layout().hasHelp() || !player || !*_makeHelpView || player->showingTutorial || player->hasSeenHelp(name))
        return;
    _helpView = (*_makeHelpView)(layout().getHelp(), layout());
    _view->addChild(_helpView);
    player->sawHelp(name);
}

kit::Button* BaseViewMediator::findButton(std::string_view name) const
{
    if (auto* button = getControl<kit::Button>(name))
        return button;
    if (auto* button = getFromGroup<kit::Button>(name, 0))
        return button;
    log(Level::WARNING, std::string(name) + " is not a ZAZ Button or cannot be found on " + _view->name());
    return nullptr;
}

}
