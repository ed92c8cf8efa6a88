#pragma once
#include "view/BaseView.h"

namespace view {

// Where a player without a stored login begins: with friends, with an account, or as a guest.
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
