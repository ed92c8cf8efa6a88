#include "slots/classic/BonusSession.h"
#include "base/Log.h"
#include "doors/Slots.h"
#include "machines/PickBonus.h"
#include "machines/SlotsBetResponse.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BonusScreen.h"
#include "slots/classic/Celebrations.h"
#include "slots/machine/SlotsControls.h"
#include "view/ViewLayerManager.h"

namespace mediator {

std::optional<PickFault> findPickFault(const data::betable::SlotsOutcome* outcome, size_t stage)
{
    if (!outcome)
        return PickFault::Outcome;
    if (!outcome->bonusResult)
        return PickFault::Result;
    const auto* game = dynamic_cast<const dataModel::bonus::PickBonusGameOutcome*>(outcome->bonusResult.get());
    if (!game)
        return PickFault::Kind;
    if (game->stages.size() <= stage)
        return PickFault::Stages;
    if (!game->stages[stage])
        return PickFault::Stage;
    const auto& picks = game->stages[stage]->picks;
    if (picks.empty() || std::ranges::count(picks, nullptr))
        return PickFault::Picks;
    return {};
}

BonusSession::BonusSession(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void BonusSession::setUp()
{
    const auto follow = [this](BaseSignal& signal, void (SlotsWindowMediator::*step)()) {
        listen(signal, [this, step] {
            if (!_isOpen)
                return;
            _service->keepAlive();
            (machine().*step)();
        });
    };
    follow(*_startTransition, &SlotsWindowMediator::displayBonusGameStartTransition);
    follow(*_game, &SlotsWindowMediator::displayBonusGame);
    follow(*_endTransition, &SlotsWindowMediator::displayBonusGameEndTransition);
}

void BonusSession::spinEnds(const Answer& answer)
{
    const auto found = std::ranges::find_if(answer.outcomes, [](const auto& outcome) { return outcome && outcome->bonusResult; });
    _bonusOutcome = found == answer.outcomes.end() ? nullptr : *found;
}

void BonusSession::tellWhatWaits(AfterSpin& now) const
{
    now.hasBonusGame = _bonusOutcome && !_isOpen;
}

double BonusSession::totalBet() const
{
    return machine().answer ? machine().wins().totalBet(*machine().answer) : 0;
}

// Beginning

bool BonusSession::play(WhatFollows::Step step)
{
    if (step != WhatFollows::BonusGame)
        return false;
    _isOpen = true;
    _hold = machine().gate().hold("a bonus game");
    _service->startAutoKeepAlive();
    _startTransition->dispatch();
    return true;
}

void BonusSession::show(Ref<view::BonusScreen> screen, Machine behind)
{
    if (!_isOpen)
        return;
    ++_screens;
    const auto isWhole = std::make_shared<bool>(false);
    const Call tooLate = clock().after(patience, _visit.bind([this] { breakOff(); }));
    screen->layoutCompleteSignal.addOnce(_visit.bind([this, isWhole, tooLate, behind] {
        *isWhole = true;
        Call(tooLate).cancel();
        if (behind == Hides)
            hideMachine();
    }));
    screen->once(display::EventType::RemovedFromStage, _visit.bind([this, isWhole, tooLate] {
        Call(tooLate).cancel();
        screenLeft(*isWhole);
    }));
    _layers->layerAddChild(view::Layer::GAME, std::move(screen));
}

void BonusSession::screenLeft(bool wasWhole)
{
    --_screens;
    if (!wasWhole)
        clock().after(0, _visit.bind([this] { breakOff(); }));
    else if (_screens == 0)
        clock().after(0, _visit.bind([this] {
            if (_screens == 0) // no other screen has been shown meanwhile
                showBonusGameResults();
        }));
}

void BonusSession::breakOff()
{
    log(Level::ERROR, "The bonus game of " + view().themeName() + " can't be shown; it is paid without");
    _visit.clear();
    _remove->dispatch();
    machine().onBonusGameBroken();
    showBonusGameResults();
}

void BonusSession::hideMachine()
{
    if (_isOpen && !std::exchange(_isMachineHidden, true))
        view().hideView();
}

// End

void BonusSession::showMachine()
{
    if (std::exchange(_isMachineHidden, false))
        view().showView();
}

void BonusSession::close()
{
    _visit.clear();
    _screens = 0;
    if (std::exchange(_isOpen, false))
        _service->stopAutoKeepAlive();
}

void BonusSession::showBonusGameResults(Prize prize)
{
    if (!_isOpen)
        return;
    close();
    showMachine();
    sounds().fadeInMusic(); // some themes silence it, for that of their game
    _bonusOutcome = nullptr;
    machine().bookWin();
    const Ref<const Answer> answer = machine().answer;
    const double bonus = answer ? answer->bonusPayout() : 0;
    machine().autoSpins().countWin(bonus);
    if (prize != IsKnown) {
        sounds().playSoundFromCollection("bonusWinSounds", "game");
        view().controls().setWinAmount(bonus + (answer ? answer->spinPayout() : 0));
    }
    const Callback<> goOn = bind([this] {
        _hold.release();
        machine().goOn();
    });
    if (prize != IsTold)
        goOn();
    else
        machine().wins().showPayout(bonus, view::PayoutFrame::BonusGame, totalBet(), goOn);
}

// The win isn't lost: the server has paid it with the spin.
void BonusSession::disposing()
{
    close();
    _remove->dispatch();
    ClassicPart::disposing();
}

}
