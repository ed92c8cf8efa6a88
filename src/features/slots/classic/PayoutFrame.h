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

// Tells what was won, in the frame of the machine's own layout: an ordinary win for a moment, a big one until the player has told
// his friends of it or goes on. Themes have titles and curtains of their own.
class PayoutFrame : public Scoped {
public:
    explicit PayoutFrame(SlotMachineView&);

    enum Kind { SingleSpin, BonusGame, FreeSpins, FirstPlace };
    struct Win {
        double amount = 0;
        Kind kind = SingleSpin;
        bool isBig = false;
        std::string signedData = {}; // that the server gave along
    };
    void show(Win, Callback<> complete); // it has gone again; with the next frame when there is nothing to show
    bool isShown() const { return bool(_complete); }
    CoinSpray& coins() const { return *_coins; }

protected:
    void postConstruct() override;
    virtual void tell(const Win&); // titles and amount
    virtual std::string payoutAmountFormatter(double amount) const;
    virtual void hide(Callback<> gone); // it is over; the machine goes on with the call

    void setVisible(const char* control, bool isVisible) const;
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
    Callback<> _complete; // of the win that is shown
    bool _isClosing = false, _hasGone = false, _sharesWithFriends = true, _hasButtons = false;
    Call _posting; // while the player looks at his network
    const Ref<CoinSpray> _coins;

    Inject<model::WinSharing> _sharing;
    InjectOptional<service::IAppRatingService> _rating;
    InjectOptional<service::IStatsController> _stats;
    Inject<BaseSignal> _finished{"SlotsPayoutFrameFinishedSignal"}, _posted{"fb_feed_posted"}, _postCanceled{"fb_feed_canceled"};
};

}
