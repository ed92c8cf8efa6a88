#pragma once
#include "slots/classic/SlotsWindow.h"
#include "slots/classic/SpinGate.h"
#include "slots/classic/WhatFollows.h"
#include "slots/machine/SlotMachineMediator.h"

namespace view {
class BaseDialog2View;
}

namespace mediator {

class AutoSpins;
class BetPanel;
class BonusSession;
class Celebrations;
class ClassicPart;
class FreeSpins;
class Spins;

// Runs a classic machine. Its parts do the work, each one job; between two spins stands a gate, and what comes after one is
// decided in whatFollows() alone. Each theme derives from it.
class SlotsWindowMediator : public SlotMachineMediator {
public:
    SlotsWindowMediator();
    ~SlotsWindowMediator() override;
    view::SlotsWindow& view() const { return static_cast<view::SlotsWindow&>(SlotMachineMediator::view()); }

    Spins& spins() const { return *_spins; }
    BetPanel& bets() const { return *_bets; }
    Celebrations& wins() const { return *_wins; }
    FreeSpins& freeSpins() const { return *_freeSpins; }
    AutoSpins& autoSpins() const { return *_autoSpins; }
    BonusSession& bonus() const { return *_bonus; }

    SpinGate& gate() const { return *_gate; }
    void goOn(AfterSpin::Since = AfterSpin::ShowIsOver); // something has ended: decides what follows
    void play(WhatFollows::Step);
    void interrupt(); // a new spin begins: nothing of the last one is shown any more
    void settle(double celebrationDelay); // a spin has ended
    void stopSpins() override;
    void endIntro(bool wasSeen); // unless it is over
    using SlotMachineMediator::isSplashShown;
    using SlotMachineMediator::soundOnHover;

    // What themes live on, in the order of a spin. They add to these, or put their own in their place.
    virtual bool isPlayedForChips() const { return true; } // else spins ask nobody, and win nothing
    virtual void spin(); // the reels begin to turn
    virtual bool canPlaySpinSound() const { return true; }
    virtual void onBetResponse(const Answer&) { }
    virtual void stop(bool quickly); // the reels, on the answer
    virtual void onReelStopped(int reel); // from 0 on
    virtual void playReelStopSound(int reel);
    virtual void onReelsStopped(Callback<> settled) { settled(); } // the next spin waits until this is called, once
    virtual bool hurry() { return false; } // the player presses while onReelsStopped() takes its time; true: it ends at once
    virtual bool hasPayout() const;
    virtual double winCelebrationDelay() const { return spec().winCelebrationDelay; } // seconds
    virtual void highlightOutcomes(WhatFollows::Wins, Callback<> complete); // without somebody who waits they go round
    virtual void displayBigWinMessage(const Answer&); // words over the reels, for long lines
    virtual void playCoinSpray(double amount, double totalBet); // for a spin that is worth it
    virtual Ref<view::BaseDialog2View> makePaytable();
    virtual int moreLines(int lines, int most) const { return std::min(lines + 1, most); } // with one press
    virtual bool isPaytableOverReels() const { return true; } // else it is a dialog over the whole screen

    virtual void freeSpinTransitionInComplete(); // the player is asked to start the series
    virtual void onFreeSpinsButtonClicked(); // and does
    virtual void freeSpinTransitionOutComplete(); // its sum is told

    // The way to a bonus game and back. Themes with one fill these; see BonusSession. By themselves they lead to its pay.
    virtual void displayBonusGameStartTransition();
    virtual void displayBonusGame();
    virtual void displayBonusGameEndTransition();
    virtual void onBonusGameBroken() { } // it can't be shown, and is paid without

    // For all parts.
    void pressSpin() override;
    void stopAutoSpins() override;
    void enableBetSpinControls() override;
    void disableBetSpinControls() override;
    void waitFor(const char* name, const std::function<void(Callback<> over)>& show) override;
    bool hasGreatWin() const override;
    void comeToRest() override;
    void displayFirstPlace(double winnings) override;

protected:
    void addParts() override;
    void registerButtons() override { } // each part has its own
    void begin() override;
    virtual void doIntro(); // ends with endIntro()
    void onKeyUp(const display::KeyEvent&) override;

private:
    void playMusic(); // the machine's own
    AfterSpin whatWaits(AfterSpin::Since) const;
    void take(const WhatFollows&);
    template <class P> Ref<P> addOwn();

    Ref<SpinGate> _gate;
    std::vector<ClassicPart*> _own;
    Ref<Spins> _spins;
    Ref<BetPanel> _bets;
    Ref<Celebrations> _wins;
    Ref<FreeSpins> _freeSpins;
    Ref<AutoSpins> _autoSpins;
    Ref<BonusSession> _bonus;

    bool _isIntroShown = false;
    bool _hasWinsToShow = false, _isResting = true;
    SpinGate::Hold _owed; // the player gets it before he spins again: a frame, a bonus game, free spins
    Call _next; // step, after a pause

    Inject<model::SlotsBankModel> _bank;
    Inject<BaseSignal> _tournamentStarted{"TournamentStartedSignal"}, _tournamentEnded{"TournamentEndedSignal"};
};

}
