#pragma once
#include "player/KeyGuard.h"
#include "slots/classic/ClassicPart.h"
#include "slots/classic/PayoutFrame.h"
#include "slots/machine/Applause.h"

namespace model {
class IGameSpecs;
}
namespace view {
class PopupManager;
}

namespace mediator {

// Shows wins at hand-built machines: words, coins, flames and payout frames. The server decides every amount; it is only compared
// with the bet here.
class Celebrations : public ClassicPart {
public:
    explicit Celebrations(SlotsWindowMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override;
    void spinEnds(const Answer&) override; // finds out if the win is big or the jackpot
    void tellWhatWaits(AfterSpin&) const override;
    void winShows(const Answer&, const WhatFollows&) override;
    bool play(WhatFollows::Step) override; // the steps Jackpot and BigWin

    static constexpr int32_t usual = 20, usualBonusGame = 15; // total bets for a big win, if the machine's spec has no threshold
    double totalBet(const Answer&) const; // of the spin

    view::PayoutFrame& frame() const { return *_frame; }
    bool isBig(double amount, view::PayoutFrame::Kind, double totalBet) const; // compared with the machine's thresholds
    // Shows the win in the payout frame, with coins. If nothing was won, `complete` is called in the next frame.
    void showPayout(double amount, view::PayoutFrame::Kind, double totalBet, Callback<> complete);
    void displayBigWinMessage(const Answer&); // words over the reels for long winning lines
    void praise(const Answer&, Applause::Praise); // the same words for other reasons

private:
    void postConstruct() override;
    void disposing() override;
    double lineBet(const Answer&) const;
    int32_t threshold(view::PayoutFrame::Kind) const;
    void beginGreatWin();
    void endGreatWin();
    void endTyping();
    void showJackpot(const Answer&);
    void showGreatWin(view::PayoutFrame::Win, double totalBet, Callback<> complete);

    bool _hasJackpotWin = false, _hasBigWin = false;
    SpinGate::Hold _hold; // while a big win or the jackpot is shown
    model::KeyGuard::Hold _keys;
    Ref<Applause> _applause;
    Ref<view::PayoutFrame> _frame;

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::IAppRatingService> _rating;
};

}
