#include "slots/classic/FreeSpins.h"
#include "base/Log.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using view::SlotsControls;
using view::WinDisplay;

FreeSpins::FreeSpins(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void FreeSpins::setUp()
{
    listen(view().freeSpinTransitionInCompleteSignal, [this] { machine().freeSpinTransitionInComplete(); });
    listen(view().freeSpinTransitionOutCompleteSignal, [this] { machine().freeSpinTransitionOutComplete(); });
    constexpr const char* startButton = "startFreeSpinsButton";
    auto* button = view().getButton(startButton, true);
    if (!button)
        button = view().getButtonFromGroup(startButton, 0, true);
    listen(button, display::EventType::Triggered, [this] { machine().onFreeSpinsButtonClicked(); });
    view().controls().styleLineCount("numLinesNumber", "UI");
}

dataModel::slots::FreeSpins& FreeSpins::record() const
{
    return _bank->getFreeSpins(spec().id);
}

void FreeSpins::showRecord()
{
    view().controls().setFreeSpinsRemaining(record().spins);
    view().controls().setFreeSpinWinAmount(std::max(0., record().totalWinnings));
}

double FreeSpins::lineBet() const
{
    return record().wager > 0 ? record().wager : machine().bets().lineBet();
}

// The record also has an entry without a line, for the symbols that have won the series.
int FreeSpins::lines() const
{
    return std::max(1, int(std::ranges::count_if(record().payLines, [](const auto& line) { return !line.empty(); })));
}

void FreeSpins::introEnds(bool wasSeen)
{
    if (wasSeen && record().spins > 0)
        machine().goOn();
}

void FreeSpins::tellWhatWaits(AfterSpin& now) const
{
    now.freeSpins = record().spins;
    now.isInFreeSpins = isInSeries();
}

bool FreeSpins::play(WhatFollows::Step step)
{
    switch (step) {
    case WhatFollows::StartFreeSpins:
        begin();
        return true;
    case WhatFollows::FreeSpin:
        spin();
        return true;
    case WhatFollows::EndFreeSpins:
        end();
        return true;
    default:
        return false;
    }
}

// Transition to the series

void FreeSpins::begin()
{
    log(Level::DEBUG, "startFreeSpins called");
    log(Level::DEBUG, "startFreeSpins pauseAutoSpin = false"); // big wins are always shown before
    _phase = ComingIn;
    _hold = machine().gate().hold("free spins");
    showRecord();
    view().controls().setBet(lineBet(), lines());
    view().setContextValue("numberFreeSpins", record().spins);
    machine().tell(&MachinePart::turnsTo, SpinKind::Free);
    view().controls().hide(machine().autoSpins().isSocial() ? SlotsControls::SocialSpins : SlotsControls::Main);
    view().wins().kill(WinDisplay::Silently);
    view().playFreeSpinTransitionInAnimation();
    view().playSound("freeSpinsSound");
}

void FreeSpins::transitionInComplete(bool showsPrompt)
{
    _phase = Waiting;
    if (!showsPrompt)
        return;
    auto* prompt = view().getControl("freeSpinPrompt", true);
    if (!prompt)
        prompt = view().getControlFromGroup("freeSpinPrompt", 0, true);
    if (prompt)
        prompt->setVisible(true);
    view().controls().showFreeSpinPrompt();
    view().controls().show(SlotsControls::FreeSpins);
}

void FreeSpins::start()
{
    if (!awaitsStart())
        return;
    _phase = Running;
    _service->keepAlive();
    view().controls().hideFreeSpinPrompt();
    view().controls().show(SlotsControls::FreeSpins);
    machine().goOn(AfterSpin::ReelsStand);
}

// Spins

void FreeSpins::spin()
{
    if (!machine().hasFreeSpins())
        return machine().goOn(); // the end of a tournament has taken them meanwhile
    if (machine().bets().isReading())
        return machine().take({WhatFollows::None, WhatFollows::FreeSpin, WhatFollows::Breath});
    view().controls().setFreeSpinsRemaining(std::max(0, record().spins - 1));
    machine().spins().start();
}

void FreeSpins::spinEnds(const Answer& answer)
{
    if (isInSeries())
        return showRecord();
    if (answer.bonusPayout() <= 0)
        view().controls().setWinAmount(answer.payout);
    if (answer.freeSpinsAwarded > 0 || record().spins > 0)
        view().playSound("freeSpinsSound");
}

// End of the series

void FreeSpins::end()
{
    _phase = GoingOut;
    view().wins().kill(WinDisplay::Silently);
    view().controls().hide(SlotsControls::FreeSpins);
    view().playFreeSpinTransitionOutAnimation();
}

void FreeSpins::transitionOutComplete()
{
    _phase = None;
    const bool isSocial = machine().autoSpins().isSocial();
    view().controls().show(isSocial ? SlotsControls::SocialSpins : SlotsControls::Main);
    machine().tell(&MachinePart::turnsTo, isSocial ? SpinKind::Social : SpinKind::Bet);
    const double total = std::exchange(record().totalWinnings, 0);
    view().controls().setWinAmount(total);
    const double totalBet = lineBet() * spec().betMultiplier * lines();
    machine().bets().show();
    machine().wins().showPayout(total, view::PayoutFrame::FreeSpins, totalBet, bind([this] {
        _hold.release();
        machine().goOn(AfterSpin::SeriesIsTold);
    }));
}

}
