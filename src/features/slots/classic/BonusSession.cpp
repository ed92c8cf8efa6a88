#include "slots/classic/BonusSession.h"
#include "machines/SlotsBetResponse.h"
#include "slots/classic/Celebrations.h"
#include "slots/machine/SlotsControls.h"

namespace mediator {

BonusSession::BonusSession(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void BonusSession::spinEnds(const Answer& answer)
{
    const auto found = std::ranges::find_if(answer.outcomes, [](const auto& outcome) { return outcome && outcome->bonusResult; });
    _bonusOutcome = found == answer.outcomes.end() ? nullptr : *found;
}

void BonusSession::tellWhatWaits(AfterSpin& now) const
{
    now.hasBonusGame = bool(_bonusOutcome);
}

bool BonusSession::play(WhatFollows::Step step)
{
    if (step != WhatFollows::BonusGame)
        return false;
    _hold = machine().gate().hold("bonus game");
    machine().displayBonusGameStartTransition();
    return true;
}

void BonusSession::showBonusGameResults()
{
    if (!_bonusOutcome)
        return;
    _bonusOutcome = nullptr;
    machine().bookWin();
    const Ref<const Answer> answer = machine().answer;
    const double bonus = answer ? answer->bonusPayout() : 0;
    view().controls().setWinAmount(bonus + (answer ? answer->spinPayout() : 0));
    machine().wins().showPayout(bonus, Celebrations::BonusGame, bind([this] {
        _hold.release();
        machine().goOn();
    }));
}

}
