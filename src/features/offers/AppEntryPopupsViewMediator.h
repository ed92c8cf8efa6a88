#pragma once
#include "offers/AppEntryPopupsView.h"
#include "view/BaseViewMediator.h"

namespace model {
class IMasterControlProgram;
}
namespace view {
class IInterstitialManager;
}

namespace mediator {

// Shows the next offer each time a popup has closed, even if something else had opened that popup. Ends when the player leaves
// the lobby.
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
    Inject<model::IMasterControlProgram> _mcp;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<BaseSignal> _popupClosed{"PopupClosedSignal"};
};

}
