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

// Runs hand-built machines. Each part does one job. SpinGate decides when the next spin can start, and whatFollows() what comes
// after a spin. Each theme derives from this class.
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
    void goOn(AfterSpin::Since = AfterSpin::ShowIsOver); // call it when something has ended: starts what follows
    void take(const WhatFollows&); // plays the step after its pause, unless a new spin begins before
    void play(WhatFollows::Step);
    void interrupt(); // a new spin begins: ends the display of the last one
    void settle(double celebrationDelay); // the spin has ended
    void stopSpins() override;
    void endIntro(bool wasSeen); // does nothing after the intro
    using SlotMachineMediator::isSplashShown;
    using SlotMachineMediator::soundOnHover;

    // Overridden by themes, in the order of a spin. Some extend the function, some replace it.
    virtual bool isPlayedForChips() const { return true; } // false: spins send no request and win nothing
    virtual void spin(); // the reels begin to turn
    virtual bool canPlaySpinSound() const { return true; }
    virtual void onBetResponse(const Answer&) { }
    virtual void stop(bool quickly); // the reels, at the answer's symbols
    virtual void onReelStopped(int reel); // the first reel is 0; not called if the reels stop quickly
    virtual void playReelStopSound(int reel);
    virtual void onReelsStopped(Callback<> settled) { settled(); } // must call `settled` once; the next spin waits for it
    virtual bool hurry() { return false; } // the player presses before `settled` was called; true: the theme now calls it at once
    virtual bool hasPayout() const;
    virtual double winCelebrationDelay() const { return spec().winCelebrationDelay; } // seconds
    // Without `complete` the display repeats until the next spin.
    virtual void highlightOutcomes(WhatFollows::Wins, Callback<> complete);
    virtual void displayBigWinMessage(const Answer&); // words over the reels for long winning lines
    virtual void playCoinSpray(double amount, double totalBet); // does nothing for small wins
    virtual Ref<view::BaseDialog2View> makePaytable();
    // The number of lines after a press on the button for more.
    virtual int moreLines(int lines, int most) const { return std::min(lines + 1, most); }
    virtual bool isPaytableOverReels() const { return true; } // false: it is a dialog over the whole screen

    virtual void freeSpinTransitionInComplete(); // asks the player to start the series
    virtual void onFreeSpinsButtonClicked(); // starts it
    virtual void freeSpinTransitionOutComplete(); // shows the total win

    // The way to a bonus game and back, see BonusSession. Themes with a bonus game override these functions; by default they end
    // the session, which shows the win.
    virtual void displayBonusGameStartTransition();
    virtual void displayBonusGame();
    virtual void displayBonusGameEndTransition();
    virtual void onBonusGameBroken() { } // it can't be shown; the win is paid anyway

    // For the parts of all machines
    void pressSpin() override;
    void stopAutoSpins() override;
    void enableBetSpinControls() override;
    void disableBetSpinControls() override;
    void waitFor(const char* name, const std::function<void(Callback<> over)>& show) override;
    void comeToRest() override;
    void displayFirstPlace(double winnings) override;

protected:
    void addParts() override;
    void registerButtons() override { } // each part registers its own
    void begin() override;
    virtual void doIntro(); // must call endIntro() at its end
    void onKeyUp(const display::KeyEvent&) override;

private:
    void playMusic(); // of this machine
    AfterSpin whatWaits(AfterSpin::Since) const;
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
    SpinGate::Hold _owed; // while the player still gets something for the last spin: a payout frame, a bonus game, free spins
    Call _next; // the next step, after a pause

    Inject<model::SlotsBankModel> _bank;
    Inject<BaseSignal> _tournamentStarted{"TournamentStartedSignal"}, _tournamentEnded{"TournamentEndedSignal"};
};

}
