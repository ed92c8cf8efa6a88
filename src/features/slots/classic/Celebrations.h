#pragma once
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

// How a win is shown: words, coins, fire and frames. The server decides every amount; here it is only compared with the bet.
class Celebrations : public ClassicPart {
public:
    explicit Celebrations(SlotsWindowMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override;
    void spinEnds(const Answer&) override; // is it great?
    void tellWhatWaits(AfterSpin&) const override;
    void winShows(const Answer&, const WhatFollows&) override;
    bool play(WhatFollows::Step) override; // Jackpot, BigWin

    static constexpr int32_t usual = 20, usualBonusGame = 15; // total bets that are big, if the machine says nothing else
    double totalBet(const Answer&) const; // that the spin was played for

    view::PayoutFrame& frame() const { return *_frame; }
    bool isBig(double amount, view::PayoutFrame::Kind, double totalBet) const; // for this machine
    // Over the machine, with coins; over with the next frame when nothing was won.
    void showPayout(double amount, view::PayoutFrame::Kind, double totalBet, Callback<> complete);
    void displayBigWinMessage(const Answer&); // words for long lines
    void praise(const Answer&, Applause::Praise); // for something else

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
    SpinGate::Hold _hold; // while something great is shown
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
