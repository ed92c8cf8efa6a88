#pragma once
#include "offers/AppEntryPopupsView.h"
#include "view/BaseViewMediator.h"

namespace view {
class IInterstitialManager;
}

namespace mediator {

// Asks for one offer after the other, each when a popup has closed, whoever had opened that.
class AppEntryPopupsViewMediator : public ViewMediatorOf<view::AppEntryPopupsView> {
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    bool isWelcome() const;
    void ask();
    void popupClosed();
    void finish();
    void remove() { view().removeFromParent(true); }

    size_t _next = 0;
    int _closed = 0;
    bool _isAsking = false;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<BaseSignal> _popupClosed{"PopupClosedSignal"};
};

}
