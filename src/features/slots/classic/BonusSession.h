#pragma once
#include "slots/classic/ClassicPart.h"

namespace data::betable {
struct SlotsOutcome;
}
namespace view {
class BonusScreen;
}

namespace mediator {

// What is missing in the server's record of a pick game, up to the picks of this stage; no value if the game can be played. Each
// machine has its own messages for the faults.
enum class PickFault { Outcome, Result, Kind, Stages, Stage, Picks };
std::optional<PickFault> findPickFault(const data::betable::SlotsOutcome*, size_t stage = 0);

// A bonus game, from its transition to the display of its win, which appears exactly once however the game ends. Meanwhile no
// spin can start, and the player keeps the seat. The server has already decided the win.
//
// A theme shows its screens in displayBonusGameStartTransition(), displayBonusGame() and displayBonusGameEndTransition(), which
// are called for the signals of these names. The session ends with showBonusGameResults(), or when the last screen has left the
// stage. It also ends if a screen doesn't load in time or is removed before its layout is complete, and when the player leaves
// the machine.
class BonusSession : public ClassicPart {
public:
    explicit BonusSession(SlotsWindowMediator&);
    void setUp() override;
    void spinEnds(const Answer&) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // the step BonusGame

    static constexpr double patience = 20; // seconds until a screen must be complete

    bool isOpen() const { return _isOpen; }
    // The outcome that starts the game; null if there is none.
    const data::betable::SlotsOutcome* outcome() const { return _bonusOutcome.get(); }
    double totalBet() const; // of the spin that has started the game

    void begin() { _game->dispatch(); } // call it after the transition: starts the game itself
    enum Machine { StaysInView, Hides };
    void show(Ref<view::BonusScreen>, Machine = Hides); // Hides: hides the machine as soon as the screen is complete
    void hideMachine();
    enum Prize { IsTold, IsCounted, IsKnown }; // shown in the payout frame; only by the meters; already shown by the game
    void showBonusGameResults(Prize = IsTold); // call it when the game is over or can't be shown

private:
    void disposing() override;
    void screenLeft(bool wasWhole);
    void breakOff();
    void showMachine();
    void close();

    Ref<const data::betable::SlotsOutcome> _bonusOutcome;
    bool _isOpen = false, _isMachineHidden = false;
    int _screens = 0; // number of screens on the stage
    SpinGate::Hold _hold;
    Scope _visit; // listeners and timers of the running game

    Inject<view::ViewLayerManager> _layers;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _startTransition{"DisplayBonusGameStartTransitionSignal"}, _game{"DisplayBonusGameSignal"},
        _endTransition{"DisplayBonusGameEndTransitionSignal"}, _remove{"RemoveBonusGameSignal"};
};

}
