#pragma once
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "slots/machine/Applause.h"
#include "slots/template/TemplatePart.h"

namespace model {
class ExperimentModel;
}

namespace mediator {

// How a win is shown. The server decides every amount; here it is only compared with the bet.
class WinCelebrations : public TemplatePart {
public:
    explicit WinCelebrations(SlotsTemplateMediator&);

    // So many total bets make a win big. Those of free spins and bonus games bring a horn.
    bool hasBigWin(const Answer&) const;
    bool leadsToBigWin(const Answer&) const; // nothing else comes of the spin
    bool hasBigWinFreeSpins(const Answer&) const;
    bool hasBigWinBonusGame(const Answer&, double amount) const;

    // On coming to a state that shows what was won. A bonus game and the jackpot go before the lines, which `highlight` shows
    // before the play goes on.
    template <class F> void celebrate(bool hasCoins, F highlight)
    {
        if (!begin(hasCoins))
            showWaitingJackpot(whileHere(std::move(highlight)));
    }
    void highlightBetSpin();
    void endStreak() { _applause->lost(); }
    void stopCoinSpray() { _frame->coins().stopSound(); }

    using Frame = view::SlotsTemplatePayoutFrameView;
    // Over the whole machine; at once over when there is nothing to show.
    void showPayoutFrame(Frame::Win, Callback<> complete);

    void setUp() override;
    bool jackpotWaits = false; // to be shown with the next celebration

private:
    void postConstruct() override;
    void disposing() override;
    bool begin(bool hasCoins);
    bool isBig(double wager, int lines, double amount, int32_t threshold) const;
    void playHorn(double wager, double amount, int32_t threshold) const;
    void showWaitingJackpot(const Callback<>& goOn); // at once when none waits
    std::shared_ptr<const display::Bitmap> takePicture() const;
    void enterBigWin();
    void enterJackpotWin();

    Ref<Frame> _frame;
    Ref<Applause> _applause;

    InjectOptional<display::Display> _display;
    Inject<model::ExperimentModel> _experiments;
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::IGameSpecs> _specs;
};

}
