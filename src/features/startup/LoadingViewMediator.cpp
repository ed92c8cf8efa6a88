#include "startup/LoadingViewMediator.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Chat.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using view::Layer;

void LoadingViewMediator::onAddedToStage()
{
    listen(view(), display::EventType::EnterFrame, &LoadingViewMediator::stayOnTop);
    listen(_progress->progressTrackerSignal, [this](double done, double total) { view().setProgress(done / total); });
    showHud(false);
    if (_chat) {
        _chat->setChatView(false);
        _chat->clearChatHistory();
    }
}

void LoadingViewMediator::layoutComplete()
{
    view().setProgress(_progress->currentProgress() / _progress->totalProgress());
    _loaded->dispatch(); // the whole screen is covered from now on
}

void LoadingViewMediator::onRemoveFromStage()
{
    showHud(true);
}

void LoadingViewMediator::stayOnTop()
{
    display::Container* layer = view().parent();
    if (layer && layer->childAt(layer->numChildren() - 1) != &view())
        layer->setChildIndex(view(), layer->numChildren() - 1);
}

void LoadingViewMediator::showHud(bool isVisible)
{
    display::DisplayObject* hud = _layers->hasLayer(Layer::HUD) ? _layers->layerGetChildByName(Layer::HUD, "HUD") : nullptr;
    if (hud)
        hud->setVisible(isVisible);
}

}
