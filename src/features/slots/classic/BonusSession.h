#pragma once
#include "slots/classic/ClassicPart.h"

namespace data::betable {
struct SlotsOutcome;
}
namespace view {
class BonusScreen;
}

namespace mediator {

// What the server's record lacks for a game of picks, with the picks of this stage; nothing when it can be played. Each machine
// has its own words for these.
enum class PickFault { Outcome, Result, Kind, Stages, Stage, Picks };
std::optional<PickFault> findPickFault(const data::betable::SlotsOutcome*, size_t stage = 0);

// One bonus game: from the way there to its pay, which shows exactly once however the game ends. Meanwhile the machine's gate is
// shut and the player's seat kept. What the game pays the server has said with the spin.
//
// A theme opens its screens in displayBonusGameStartTransition(), displayBonusGame() and displayBonusGameEndTransition(), which
// follow the signals of these names. The session is over when showBonusGameResults() is called, or when the last of its screens
// has left the stage. A screen that doesn't come, or breaks off before it can be seen, ends it too, and so does leaving the
// machine.
class BonusSession : public ClassicPart {
public:
    explicit BonusSession(SlotsWindowMediator&);
    void setUp() override;
    void spinEnds(const Answer&) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // BonusGame

    static constexpr double patience = 20; // seconds in which a screen must come

    bool isOpen() const { return _isOpen; }
    const data::betable::SlotsOutcome* outcome() const { return _bonusOutcome.get(); } // that brings the game; none without one
    double totalBet() const; // of the spin that has brought it

    void begin() { _game->dispatch(); } // the game itself
    enum Machine { StaysInView, Hides };
    void show(Ref<view::BonusScreen>, Machine = Hides); // behind it, as soon as that is whole
    void hideMachine();
    enum Prize { IsTold, IsCounted, IsKnown }; // in a frame; by the meters alone; by the game itself, and not again
    void showBonusGameResults(Prize = IsTold); // the game is over, or can't be shown

private:
    void disposing() override;
    void screenLeft(bool wasWhole);
    void breakOff();
    void showMachine();
    void close();

    Ref<const data::betable::SlotsOutcome> _bonusOutcome;
    bool _isOpen = false, _isMachineHidden = false;
    int _screens = 0; // on the stage
    SpinGate::Hold _hold;
    Scope _visit; // of the game that is open

    Inject<view::ViewLayerManager> _layers;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _startTransition{"DisplayBonusGameStartTransitionSignal"}, _game{"DisplayBonusGameSignal"},
        _endTransition{"DisplayBonusGameEndTransitionSignal"}, _remove{"RemoveBonusGameSignal"};
};

}
