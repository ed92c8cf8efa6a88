#pragma once
#include "celebrations/CoinSpray.h"
#include "display/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

namespace model {
class WinSharing;
}
namespace service {
class IAppRatingService;
class IStatsController;
}

namespace view {

class SlotMachineView;

// Shows a win in the frame of the machine's layout. Small wins disappear by themselves, big ones when the player shares them or
// continues. Themes can override titles and transitions.
class PayoutFrame : public Scoped {
public:
    explicit PayoutFrame(SlotMachineView&);

    enum Kind { SingleSpin, BonusGame, FreeSpins, FirstPlace };
    struct Win {
        double amount = 0;
        Kind kind = SingleSpin;
        bool isBig = false;
        std::string signedData = {}; // from the server, needed to share the win
    };
    // `complete` is called when the frame has closed, or one frame later if nothing was won or another win is still shown.
    void show(Win, Callback<> complete);
    bool isShown() const { return bool(_complete); }
    bool showsBigWin() const { return _complete && _win.isBig; } // the machine's controls are hidden meanwhile
    CoinSpray& coins() const { return *_coins; }

protected:
    void postConstruct() override;
    virtual void tell(const Win&); // sets titles and amount
    virtual std::string payoutAmountFormatter(double amount) const;
    virtual void hide(Callback<> gone); // calls `gone` when the frame has disappeared; the machine continues with this call

    void fade(double alpha) const;
    void setText(const char* label, const std::string&) const;
    SlotMachineView& _view;

private:
    FrameClock& clock() override;
    void showBig();
    void close();
    void goOn();
    void share();
    void postEnded();
    void toggleCheckMark(const display::TouchEvent&);

    Win _win;
    Callback<> _complete; // set while a win is shown
    bool _isClosing = false, _hasGone = false, _sharesWithFriends = true, _hasButtons = false;
    Call _posting; // pending while the player writes a post in a social network
    const Ref<CoinSpray> _coins;

    Inject<model::WinSharing> _sharing;
    InjectOptional<service::IAppRatingService> _rating;
    Inject<service::IStatsController> _stats;
    Inject<BaseSignal> _finished{"SlotsPayoutFrameFinishedSignal"}, _posted{"fb_feed_posted"}, _postCanceled{"fb_feed_canceled"};
};

}
