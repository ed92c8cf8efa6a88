#pragma once
#include "startup/LoadingView.h"
#include "view/BaseViewMediator.h"

namespace model {
class IChatModel;
class ProgressTrackerModel;
}
namespace view {
class ViewLayerManager;
}

namespace mediator {

class LoadingViewMediator : public ViewMediatorOf<view::LoadingView> {
protected:
    void onAddedToStage() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;

private:
    void stayOnTop();
    void showHud(bool);

    Inject<view::ViewLayerManager> _layers;
    Inject<model::ProgressTrackerModel> _progress;
    InjectOptional<model::IChatModel> _chat;
    Inject<BaseSignal> _loaded{"LoadingViewLoadedSignal"};
};

}
