#pragma once
#include "view/BaseView.h"

namespace view {

// A small login screen, for builds without accounts of their own: the social network, or playing as a guest.
class MobileLoginView : public BaseView {
public:
    MobileLoginView()
        : BaseView("mobileLoginViewLayout.json")
    {
        _showActivity = false;
    }

protected:
    void layoutComplete() override { _gameInteractive->dispatch(); }

private:
    Inject<BaseSignal> _gameInteractive{"GameInteractiveSignal"};
};

}
