#pragma once
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "slots/machine/Applause.h"
#include "slots/template/TemplatePart.h"

namespace model {
class ExperimentModel;
}

namespace mediator {

// Shows wins: words, coins, horn, payout frame and jackpot. The server decides every amount; it is only compared with the bet
// here.
class WinCelebrations : public TemplatePart {
public:
    explicit WinCelebrations(SlotsTemplateMediator&);

    // The machine's spec says how many total bets make a win big. The functions for free spins and bonus games also play the
    // horn.
    bool hasBigWin(const Answer&) const;
    bool leadsToBigWin(const Answer&) const; // nothing else comes of the spin
    bool hasBigWinFreeSpins(const Answer&) const;
    bool hasBigWinBonusGame(const Answer&, double amount) const;

    // The player sees what has won before the jackpot's dialog or, with hasFrame, the payout frame covers it. Returns the seconds
    // that this takes.
    double showWhatHasWon(const Answer&, bool hasFrame = false);

    // For states that show a win: first its words and coins, then the jackpot, if the spin has won it. After that the play
    // continues in the bonus game that the spin has started, or with the state's highlightOutcomesHandler, which shows the lines.
    void celebrate(bool hasCoins);
    void highlightBetSpin();
    void nothingWon(); // the reels have stopped, and the balance is shown: drinks may have paid
    void stopCoinSpray() { _frame->coins().stopSound(); }

    using Frame = view::SlotsTemplatePayoutFrameView;
    // Covers the machine with the win. If there is nothing to show, `complete` is called in the next frame.
    void showPayoutFrame(Frame::Win, Callback<> complete);

    void setUp() override;

private:
    void postConstruct() override;
    void disposing() override;
    bool isBig(double wager, int lines, double amount, int32_t threshold) const;
    void playHorn(double wager, double amount, int32_t threshold) const;
    void showJackpot(const Callback<>& goOn); // calls goOn at once if the spin has won none, or it has been shown
    std::shared_ptr<const display::Bitmap> takePicture() const;
    void liftMusic(const Answer&) const;
    void enterBigWin();
    void enterJackpotWin();

    Ref<Frame> _frame;
    Ref<Applause> _applause;
    Ref<const Answer> _jackpot; // the last one that was shown

    InjectOptional<display::Display> _display;
    Inject<model::ExperimentModel> _experiments;
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
