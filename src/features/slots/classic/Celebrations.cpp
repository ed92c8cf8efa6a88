#include "slots/classic/Celebrations.h"
#include "celebrations/JackpotDialogView.h"
#include "doors/Rating.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator {

using dataModel::spec::SlotMachineSpec;
using view::PayoutFrame;

Celebrations::Celebrations(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void Celebrations::postConstruct()
{
    _applause = _injector->make<Applause>(machine());
}

void Celebrations::setUp()
{
    _frame = view().makePayoutFrame();
}

void Celebrations::disposing()
{
    if (_hold) // the player leaves while a big win is shown
        endTyping();
    _applause->dispose();
    if (_frame)
        _frame->dispose();
    ClassicPart::disposing();
}

void Celebrations::spinBegins(SpinKind)
{
    _frame->coins().stopSound();
}

// Bets and thresholds

double Celebrations::lineBet(const Answer& answer) const
{
    const double bet = isSet(answer.wager) ? answer.wager * spec().betMultiplier : 0;
    return bet > 0 ? bet : machine().bets().lineBet();
}

double Celebrations::totalBet(const Answer& answer) const
{
    return lineBet(answer) * std::max(1, answer.linesPlayed());
}

// In total bets. The server's settings can scale the machine's thresholds.
int32_t Celebrations::threshold(PayoutFrame::Kind kind) const
{
    const int32_t own = kind == PayoutFrame::BonusGame ? spec().bigWinBonusGameThreshold
        : kind == PayoutFrame::FreeSpins               ? spec().bigWinFreeSpinThreshold
                                                       : spec().bigWinThreshold;
    const int32_t scaled = SlotMachineSpec::scaledThreshold(own, *_specs);
    return scaled ? scaled : kind == PayoutFrame::BonusGame ? usualBonusGame : usual;
}

bool Celebrations::isBig(double amount, PayoutFrame::Kind kind, double totalBet) const
{
    return Applause::isBig(amount, totalBet, threshold(kind));
}

// Wins of a spin

void Celebrations::spinEnds(const Answer& answer)
{
    _hasJackpotWin = _hasBigWin = false;
    if (!machine().hasPayout())
        return _applause->lost();
    if (spec().tournament)
        return;
    _hasJackpotWin = Applause::hasJackpotWin(answer);
    _hasBigWin = !_hasJackpotWin && machine().spins().kind() == SpinKind::Bet
        && isBig(answer.spinPayout(), PayoutFrame::SingleSpin, totalBet(answer));
}

void Celebrations::tellWhatWaits(AfterSpin& now) const
{
    now.hasJackpot = _hasJackpotWin;
    now.hasBigWin = _hasBigWin;
}

void Celebrations::winShows(const Answer& answer, const WhatFollows& next)
{
    if (next.wins == WhatFollows::WhatBringsFreeSpins)
        view().playSound("winSound"); // other displays play it with the total win
    if (!_hasJackpotWin && !_hasBigWin)
        machine().displayBigWinMessage(answer);
    _applause->won();
    if (!_hasBigWin && machine().spins().kind() != SpinKind::Free)
        machine().playCoinSpray(answer.spinPayout(), totalBet(answer));
}

bool Celebrations::play(WhatFollows::Step step)
{
    const Ref<const Answer> answer = machine().answer;
    if (!answer || (step != WhatFollows::Jackpot && step != WhatFollows::BigWin))
        return false;
    if (step == WhatFollows::Jackpot) {
        _hasJackpotWin = false;
        showJackpot(*answer);
        return true;
    }
    _hasBigWin = false;
    constexpr int32_t usualForHorn = 5; // line bets
    const int32_t own = SlotMachineSpec::scaledThreshold(spec().bigWinThreshold, *_specs);
    view().playSound(Applause::horn(answer->spinPayout(), lineBet(*answer), own ? own : usualForHorn));
    showGreatWin({answer->spinPayout(), PayoutFrame::SingleSpin, true, answer->ogRewardSignedData}, totalBet(*answer),
        bind([this] { machine().goOn(); }));
    return true;
}

void Celebrations::displayBigWinMessage(const Answer& answer)
{
    _applause->showMessage(answer, isSet(answer.wager) ? answer.wager * spec().betMultiplier : 0);
}

void Celebrations::praise(const Answer& answer, Applause::Praise praise)
{
    _applause->show(praise, answer, isSet(answer.wager) ? answer.wager * spec().betMultiplier : 0);
}

// Big wins and the jackpot

// Until the player has closed the win, no spin can start, and the machine ignores keys.
void Celebrations::beginGreatWin()
{
    _hold = machine().gate().hold("a great win");
    machine().disableBetSpinControls();
    _keys = _player->enteringChatText.hold();
    _service->startAutoKeepAlive();
    machine().tell(&MachinePart::greatWinShows, true);
}

void Celebrations::endTyping()
{
    _keys = {};
    _service->stopAutoKeepAlive();
}

void Celebrations::endGreatWin()
{
    endTyping();
    machine().tell(&MachinePart::greatWinShows, false);
    machine().enableBetSpinControls();
    _hold.release();
}

void Celebrations::showJackpot(const Answer& answer)
{
    beginGreatWin();
    auto dialog = make<view::JackpotDialogView>(answer.payout, spec().theme(), answer.ogRewardSignedData);
    listenOnce(dialog->removeFromStageSignal, [this, amount = answer.payout] {
        endGreatWin();
        if (_rating)
            _rating->onBigWin(amount);
        machine().goOn();
    });
    _popups->addPopup(dialog);
}

void Celebrations::showGreatWin(PayoutFrame::Win win, double totalBet, Callback<> complete)
{
    _player->setBigWinAchieved(spec().id);
    beginGreatWin();
    view().controls().hide(view::SlotsControls::Main);
    _frame->coins().playUntilStopped(win.amount, totalBet);
    _frame->show(std::move(win), bind([this, complete = std::move(complete)] {
        if (!machine().autoSpins().isSocial() && !machine().freeSpins().isInSeries())
            view().controls().show(view::SlotsControls::Main);
        endGreatWin();
        complete();
    }));
}

void Celebrations::showPayout(double amount, PayoutFrame::Kind kind, double totalBet, Callback<> complete)
{
    const Ref<const Answer> answer = machine().answer;
    PayoutFrame::Win win{amount, kind, isBig(amount, kind, totalBet), answer ? answer->ogRewardSignedData : ""};
    if (win.isBig) {
        if (kind == PayoutFrame::FreeSpins)
            view().playSound(Applause::horn(amount, totalBet, threshold(kind)));
        return showGreatWin(std::move(win), totalBet, std::move(complete));
    }
    _frame->coins().playUntilStopped(amount, totalBet);
    _frame->show(std::move(win), std::move(complete));
}

}
