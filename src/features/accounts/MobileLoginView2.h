#pragma once
#include "view/BaseView.h"

namespace view {

// The login screen for players without a stored login. Offers the social network, an account, or playing as a guest.
class MobileLoginView2 : public BaseView {
public:
    MobileLoginView2()
        : BaseView("mobileLoginViewLayout2.json")
    {
        _showActivity = false;
        _waitsForPictures = true;
    }

protected:
    void layoutComplete() override { _gameInteractive->dispatch(); }

private:
    Inject<BaseSignal> _gameInteractive{"GameInteractiveSignal"};
};

}
