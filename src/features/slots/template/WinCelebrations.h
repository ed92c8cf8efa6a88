#pragma once
#include "base/Date.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "slots/template/TemplatePart.h"

namespace model {
class AnnouncerModel;
class ExperimentModel;
}

namespace mediator {

// How a win is shown. The server decides every amount; here it is only compared with the bet.
class WinCelebrations : public TemplatePart {
public:
    explicit WinCelebrations(SlotsTemplateMediator&);

    // So many total bets make a win big. Those of free spins and bonus games bring a horn.
    bool hasBigWin(const Answer&) const;
    bool hasBigWinFreeSpins(const Answer&) const;
    bool hasBigWinBonusGame(const Answer&, double amount) const;
    static bool hasProgressiveJackpotWin(const Answer&);

    // On coming to a state that shows what was won. A bonus game and the jackpot go before the lines, which `highlight` shows
    // before the play goes on.
    template <class F> void celebrate(bool hasCoins, F highlight)
    {
        if (!begin(hasCoins))
            showWaitingJackpot(whileHere(std::move(highlight)));
    }
    void highlightBetSpin();
    void endStreak();
    void stopCoinSpray() { _frame->stopCoinSpraySound(); }

    using Frame = view::SlotsTemplatePayoutFrameView;
    // Over the whole machine; at once over when there is nothing to show.
    void showPayoutFrame(Frame::Win, Callback<> complete);

    void setUp() override;
    bool jackpotWaits = false; // to be shown with the next celebration
    void setUpBanner();
    void growJackpot(); // each frame
    void followJackpot(const Answer&);

private:
    void disposing() override;
    bool begin(bool hasCoins);
    bool isBig(double wager, int lines, double amount, int32_t threshold) const;
    void playHorn(double wager, double amount, int32_t threshold) const;
    void showWaitingJackpot(const Callback<>& goOn); // at once when none waits
    std::shared_ptr<const display::Bitmap> takePicture() const;
    void enterBigWin();
    void enterJackpotWin();
    void showMessage(const Answer&);
    void light(ui::controls::LocLabel& message, bool isFull);
    void setOnFire(bool);

    Ref<Frame> _frame;
    std::vector<Value> _letterFilters; // of the layout
    int _wins = 0; // one after the other
    double _jackpot = unset, _jackpotGrowth = 0; // chips, and chips each second
    double _lastGrowth = 0;
    Date _lastWinner;

    Inject<model::AnnouncerModel> _announcer;
    InjectOptional<display::Display> _display;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::SlotsBankModel> _bank;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::IGameSpecs> _specs;
};

}
