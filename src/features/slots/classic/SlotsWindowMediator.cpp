#include "slots/classic/SlotsWindowMediator.h"
#include "machines/SlotsBetResponse.h"
#include "slots/SlotsBankModel.h"
#include "slots/SlotsPaytableView.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using view::SlotsControls;
using view::WinDisplay;

SlotsWindowMediator::SlotsWindowMediator() = default;
SlotsWindowMediator::~SlotsWindowMediator() = default;

template <class P> Ref<P> SlotsWindowMediator::addOwn()
{
    Ref<P> part = add<P>(*this);
    _own.push_back(part.get());
    return part;
}

void SlotsWindowMediator::addParts()
{
    _gate = _injector->make<SpinGate>();
    _bets = addOwn<BetPanel>(); // all calls go to the parts in this order
    _spins = addOwn<Spins>();
    _wins = addOwn<Celebrations>();
    _freeSpins = addOwn<FreeSpins>();
    _bonus = addOwn<BonusSession>();
    _autoSpins = addOwn<AutoSpins>();
}

void SlotsWindowMediator::begin()
{
    SlotsControls& controls = view().controls();
    controls.hideFreeSpinPrompt();
    controls.hide(SlotsControls::FreeSpins);
    controls.hide(SlotsControls::SocialSpins);
    playMusic();
    if (spec().tournament) {
        listen(*_tournamentStarted, [this] { view().localSoundManager()->playMusicFromList("tournamentMusic"); });
        listen(*_tournamentEnded, &SlotsWindowMediator::playMusic);
    }
    listen(_bank->doIntroSignal, [this] {
        _isIntroShown = true;
        doIntro();
    });
}

void SlotsWindowMediator::doIntro()
{
    view().playSound("introSound");
    view().controls().doIntro(bind([this] { endIntro(true); }));
}

void SlotsWindowMediator::playMusic()
{
    constexpr double volume = 0.5, fadeOutTime = 0.5; // seconds
    if (const std::string music = spec().musicPath(); !music.empty())
        view().localSoundManager()->playMusic(music, volume, fadeOutTime);
}

void SlotsWindowMediator::endIntro(bool wasSeen)
{
    if (!std::exchange(_isIntroShown, false))
        return;
    view().controls().finishIntro();
    tell(&MachinePart::introEnds, wasSeen);
}

void SlotsWindowMediator::stopSpins()
{
    _next.cancel();
    _spins->forget();
    _autoSpins->stop();
    _autoSpins->stopSocialSpins();
}

// Spins

void SlotsWindowMediator::spin()
{
    view().spin();
}

void SlotsWindowMediator::stop(bool quickly)
{
    view().stopWindow(*answer, quickly);
}

void SlotsWindowMediator::onReelStopped(int reel)
{
    playReelStopSound(reel);
}

void SlotsWindowMediator::playReelStopSound(int reel)
{
    view().playReelStopSound(reel);
}

bool SlotsWindowMediator::hasPayout() const
{
    return answer && answer->payout > 0;
}

Ref<view::BaseDialog2View> SlotsWindowMediator::makePaytable()
{
    return view::makeSlotPaytable(spec(), view().reelEngine(), view().window());
}

// After a spin

void SlotsWindowMediator::settle(double celebrationDelay)
{
    const Ref<const Answer> result = answer;
    _hasWinsToShow = hasPayout();
    if (result) {
        if (result->bonusPayout() <= 0)
            bookWin();
        for (ClassicPart* part : _own)
            part->spinEnds(*result);
    }
    if (whatFollows(whatWaits(AfterSpin::ReelsStand)).isOwed())
        _owed = _gate->hold("the player gets the prize");
    if (_spins->kind() != SpinKind::Free && showBeforeWin())
        return;
    if (!_hasWinsToShow || celebrationDelay <= 0)
        return goOn(AfterSpin::ReelsStand);
    _next = view().machineClock().clock().after(celebrationDelay, bind([this] { goOn(AfterSpin::ReelsStand); }));
}

void SlotsWindowMediator::waitFor(const char* name, const std::function<void(Callback<> over)>& show)
{
    _isResting = false;
    auto hold = std::make_shared<SpinGate::Hold>(_gate->hold(name));
    show(bind([this, hold] {
        hold->release();
        goOn(AfterSpin::ReelsStand);
    }));
}

AfterSpin SlotsWindowMediator::whatWaits(AfterSpin::Since since) const
{
    AfterSpin now{.since = since, .pays = _hasWinsToShow};
    for (const ClassicPart* part : _own)
        part->tellWhatWaits(now);
    return now;
}

void SlotsWindowMediator::goOn(AfterSpin::Since since)
{
    _next.cancel();
    const WhatFollows next = whatFollows(whatWaits(since));
    if (next.isOwed() && !_owed)
        _owed = _gate->hold("the player gets the prize");
    const Ref<const Answer> result = answer;
    if (std::exchange(_hasWinsToShow, false) && result) {
        for (ClassicPart* part : _own)
            part->winShows(*result, next);
    }
    if (next.wins == WhatFollows::None || !result)
        return take(next);
    if (next.wins == WhatFollows::WhatBringsBonusGame)
        view().playSound("bonusGameSound");
    if (next.wins != WhatFollows::AllForEver)
        return highlightOutcomes(next.wins, bind([this, next] { take(next); }));
    highlightOutcomes(next.wins, {});
    take(next);
}

void SlotsWindowMediator::take(const WhatFollows& next)
{
    constexpr double second = 1;
    const double breath = view().reelEngine().msBetweenFreeSpins / 1000;
    if (next.pause == WhatFollows::AtOnce)
        return play(next.step);
    _next = view().machineClock().clock().after(
        next.pause == WhatFollows::Second ? second : breath, bind([this, next] { play(next.step); }));
}

void SlotsWindowMediator::play(WhatFollows::Step step)
{
    const SpinGate::Hold owed = std::move(_owed); // keeps the gate shut until the part has its own hold
    if (std::ranges::any_of(_own, [step](ClassicPart* part) { return part->play(step); }))
        return;
    _isResting = true;
    if (!view().wins().isRunning()) // otherwise the player reads the win first
        tell(&MachinePart::rests);
}

void SlotsWindowMediator::interrupt()
{
    _next.cancel();
    _hasWinsToShow = _isResting = false;
    view().wins().kill(WinDisplay::Silently);
}

void SlotsWindowMediator::highlightOutcomes(WhatFollows::Wins wins, Callback<> complete)
{
    if (wins == WhatFollows::WhatBringsBonusGame)
        view().wins().highlightBonusOrFreeSpinLine(*answer, WinDisplay::BonusGame, std::move(complete));
    else if (wins == WhatFollows::WhatBringsFreeSpins)
        view().wins().highlightBonusOrFreeSpinLine(*answer, WinDisplay::FreeSpins, std::move(complete));
    else
        view().wins().highlightMBallStyle(*answer, std::move(complete));
}

void SlotsWindowMediator::displayBigWinMessage(const Answer& result)
{
    _wins->displayBigWinMessage(result);
}

void SlotsWindowMediator::playCoinSpray(double amount, double totalBet)
{
    _wins->frame().coins().play(amount, totalBet);
}

void SlotsWindowMediator::comeToRest()
{
    if (_isResting)
        tell(&MachinePart::rests);
}

void SlotsWindowMediator::displayFirstPlace(double winnings)
{
    SlotMachineMediator::displayFirstPlace(winnings);
    _wins->frame().show({winnings, view::PayoutFrame::FirstPlace}, bind([] {}));
}

// Free spins and bonus games

void SlotsWindowMediator::freeSpinTransitionInComplete()
{
    _freeSpins->transitionInComplete();
}

void SlotsWindowMediator::onFreeSpinsButtonClicked()
{
    if (_freeSpins->awaitsStart())
        view().playSound("freeSpinsStart");
    _freeSpins->start();
}

void SlotsWindowMediator::freeSpinTransitionOutComplete()
{
    playMusic(); // free spins have their own
    _freeSpins->transitionOutComplete();
}

void SlotsWindowMediator::displayBonusGameStartTransition()
{
    _bonus->begin();
}

void SlotsWindowMediator::displayBonusGame()
{
    _bonus->showBonusGameResults();
}

void SlotsWindowMediator::displayBonusGameEndTransition()
{
    _bonus->showBonusGameResults();
}

// Controls

void SlotsWindowMediator::pressSpin()
{
    _spins->mainAction();
}

void SlotsWindowMediator::stopAutoSpins()
{
    _autoSpins->stop();
}

void SlotsWindowMediator::enableBetSpinControls()
{
    _bets->enable(true);
}

void SlotsWindowMediator::disableBetSpinControls()
{
    _bets->enable(false);
}

void SlotsWindowMediator::onKeyUp(const display::KeyEvent& key)
{
    if (hearsKeys())
        _bets->onKeyUp(key);
}

}
