#pragma once
#include "celebrations/CoinSpray.h"
#include "view/BaseDialog2ViewMediator.h"

namespace model {
class WinSharing;
}

namespace view {

// Celebrates a jackpot. The game continues at its removeFromStageSignal.
class JackpotDialogView : public BaseDialog2View {
public:
    JackpotDialogView(double amount, const std::string& machine, const std::string& signedData = {});
    const double amount;
    const Value& bigWinOpenGraphObject() const { return _story; }

private:
    Value _story;
};

}

namespace mediator {

class JackpotDialogViewMediator : public DialogMediatorOf<view::JackpotDialogView> {
public:
    static constexpr int32_t JACKPOT_FEED_ID = 198;

private:
    void registerListeners() override;
    void layoutComplete() override;
    void onKeyDown(const display::KeyEvent&) override;
    void show(double amount);
    void confirm(bool shares);
    void onCloseClick() override;

    bool _isOffered = false, _isClosing = false;
    Ref<Animation> _count; // of the amount
    Ref<view::CoinSpray> _coins;
    Inject<model::WinSharing> _sharing;
};

}
