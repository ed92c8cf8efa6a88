#include "slots/template/SocialSpins.h"
#include "animations/AnimationUtil.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinExtras.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/BonusRounds.h"
#include "slots/template/FreeSpinSeries.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SpinCycle.h"
#include "slots/template/SpinStates.h"
#include "slots/template/WinCelebrations.h"
#include "time/Timeline.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using animations::AnimationUtil;
using view::SlotsControls;
using view::WinDisplay;

SocialSpins::SocialSpins(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
{
    onEnter("continue_social_spins", &SocialSpins::next);
    listen(_machine.state("social_spins_spin").enteringGuard, &SocialSpins::mayPlay);
    onEnter("social_spins_spin", [this] {
        if (!_machine.spins().resume())
            laterHere(_machine.spins().untilNextSpin(), [this] { play(); });
    });
    onEnter("social_spins_show_paylines", &SocialSpins::showPaylines);
    onLeave("social_spins_show_paylines", [this] {
        _machine.bets().enableSkipping("socialSkipButton", false);
        view().wins().kill(WinDisplay::Silently);
    });
    onLeave("free_spins_summary", &SocialSpins::showCount);
    _machine.state<states::slots::SlotsBaseSpinState>("social_spins_spin").spinServiceCallFunction = [this] { send(); };
    _machine.state<states::slots::SlotsShowPaylinesState>("social_spins_show_paylines").highlightOutcomesHandler
        = [this] { highlight(); };
}

void SocialSpins::setUp()
{
    showCount();
    listen(*_refresh, &SocialSpins::showCount);
    listen(*_stopActions, &SocialSpins::endRun);
    listen(_bank->onUpdateSocialSpinCount, &SocialSpins::arrived);
    listen(_bank->shareSocialSpinsSignal, &SocialSpins::share);
    listen(view().getButton("socialSpinsButton", true), display::EventType::Triggered, &SocialSpins::begin);
}

// Count

int32_t SocialSpins::count() const
{
    return _bank->getSocialSpinCount(spec().id);
}

void SocialSpins::showCount()
{
    view().setContextValue("socialSpinCount", count());
    view().controls().setSocialSpinsRemaining(count());
}

void SocialSpins::arrived()
{
    showCount();
    for (const char* id :
        {"socialFrameAnimationTop", "socialFrameAnimationBottom", "socialTextAnimation", "socialNumberAnimation"})
        AnimationUtil::animate(view().getControl(id, true), "animation");
}

// Playing

void SocialSpins::begin()
{
    const std::string state = _machine.state().name();
    if ((state != "intro" || _machine.spins().hasUnfinished()) && state != "idle" && state != "show_paylines")
        return;
    if (state == "intro")
        _machine.changeState("idle");
    _machine.bets().killAutoSpin();
    view().wins().kill(WinDisplay::Silently);
    _service->keepAlive();
    if (count() > 0)
        _machine.changeStateAfter(0, "continue_social_spins");
}

void SocialSpins::next()
{
    if (count() > 0)
        view().setContextValue("socialSpinTotal", count());
    _machine.changeStateAfter(0, count() > 0 ? "social_spins_spin" : "idle");
}

void SocialSpins::mayPlay()
{
    if (!_machine.spins().isInterrupted() && count() <= 0)
        _machine.refuse("no_social_spins");
}

void SocialSpins::play()
{
    if (spec().dynamicMusic)
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_LOW);
    view().controls().hide(SlotsControls::Main);
    view().controls().show(SlotsControls::SocialSpins);
    if (count() <= 0)
        return endRun();
    _machine.bonuses().forgetMystery();
    _bank->decrementSocialSpinCount(spec().id);
    showCount();
    _machine.spins().start({SpinKind::Social, [this](double delay) { decide(delay); }});
}

void SocialSpins::send()
{
    if (_player->tableId() > 0)
        _service->socialSpin(_player->tableId());
}

void SocialSpins::decide(double celebrationDelay)
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return _machine.goBack();
    _machine.spins().learn(*answer);
    _machine.bonuses().refreshSpinResponseVariables();

    if (answer->payout <= 0 && !_machine.hasFreeSpins() && !BonusRounds::bonusOutcome(*answer)) {
        _machine.wins().nothingWon();
        _machine.extras().processDelayedEvents();
        if (count() > 0)
            _machine.changeStateAfter(view().reelEngine().msBetweenFreeSpins / 1000, "social_spins_spin");
        else
            _machine.goBack();
        return;
    }
    if (_machine.bonuses().takeMystery(*answer))
        return _machine.changeStateAfter(celebrationDelay, "mystery_bonus");
    view().setContextValue(
        "socialSpinsWinAmount", view().getContextValue("socialSpinsWinAmount").numberOr(0) + answer->spinPayout());
    if (answer->bonusPayout() <= 0)
        _machine.bookWin();
    const char* next = _machine.freeSpins().announce(*answer) ? "waiting_for_free_spins" : "social_spins_show_paylines";
    _machine.changeStateAfter(celebrationDelay + _machine.wins().showWhatHasWon(*answer), next);
}

void SocialSpins::showPaylines()
{
    _machine.spins().whenSpinAsked([this] { view().wins().kill(); });
    _machine.bets().enableSkipping("socialSkipButton", true);
    _machine.bets().enableSpin();
    _machine.wins().celebrate(false);
    _machine.extras().processDelayedEvents();
}

void SocialSpins::highlight()
{
    const Ref<const Answer> answer = _machine.answer;
    if (_machine.hasFreeSpins()) {
        return view().wins().highlightBonusOrFreeSpinLine(
            *answer, WinDisplay::FreeSpins, whileHere([this] { _machine.changeStateAfter(0, "free_spins_intro"); }));
    }
    view().wins().highlightMBallStyle(
        *answer, whileHere([this] { _machine.changeStateAfter(0, count() > 0 ? "social_spins_spin" : "RETURN"); }));
}

void SocialSpins::endRun()
{
    view().controls().hide(SlotsControls::SocialSpins);
    view().controls().show(SlotsControls::Main);
    _machine.bets().showSpinText();
    _machine.bets().showGameControls();
}

// Sharing

void SocialSpins::share()
{
    _commonSounds->playSoundFromList("UI_Slots_SocialSpin_Receive");
    for (const char* id : {"socialFrameAnimationTop", "socialFrameAnimationBottom", "socialTextAnimation"})
        AnimationUtil::animate(view().getControl(id, true), "animation");
    auto* icon = view().getControl("socialIconImage", true);
    const auto* from = view().getControl("social", true);
    if (!icon || !icon->parent() || !from)
        return sendCoins();
    const Point start = AnimationUtil::middleOf(*from, *icon->parent());
    icon->setX(start.x);
    icon->setY(start.y);
    constexpr double fadeTime = 0.1, riseTime = 0.5, shownFor = 1.4, small = 0.25; // seconds; the last one is a scale
    constexpr Point rise{-50, -150};
    // Keeps the icon below the top bar.
    const double ceiling = icon->parent()->fromStage(from->parent()->toStage({})).y + icon->height() / 2;
    icon->setScaleX(small);
    icon->setScaleY(small);
    Tween::to(*icon, fadeTime, {{"alpha", 1}}, {.ease = ease::linear});
    Tween::to(*icon, riseTime,
        {{"scaleX", 1}, {"scaleY", 1}, {"x", start.x + rise.x}, {"y", std::max(start.y + rise.y, ceiling)}}, {.delay = fadeTime});
    Tween::to(
        *icon, fadeTime, {{"alpha", 0}}, {.delay = shownFor, .ease = ease::linear, .onComplete = bind([this] { sendCoins(); })});
}

void SocialSpins::sendCoins()
{
    if (view().isSocialBarClosed()) {
        sendCoin("closedSocialBarShareCoin", view().getControl("closedSocialBarShareCoin", true));
    } else {
        for (const auto& player : _bank->players()) {
            if (player && player->playerId != _player->playerId)
                sendCoin("socialSpinShare" + std::to_string(player->seatNumber),
                    view().getControlFromGroup("socialSpinShareCoin", player->seatNumber, true));
        }
    }
    showCount();
}

void SocialSpins::sendCoin(const std::string& id, display::DisplayObject* coin)
{
    const auto* from = view().getControl("social", true);
    if (!coin || !coin->parent() || !from)
        return;
    const Point home = _homes.try_emplace(coin, coin->x(), coin->y()).first->second;
    constexpr double flight = 0.5, flash = 0.025; // seconds
    auto& running = view().machineClock().tweens;
    running.complete(id);
    auto way = Timeline::make();
    way->insert(Tween::to(*coin, flash, {{"alpha", 1}}), 0);
    way->insert(
        AnimationUtil::arcTo(*coin, flight, AnimationUtil::middleOf(*from, *coin->parent()), home, {.ease = ease::linear}), 0);
    way->insert(Tween::to(*coin, flash, {{"alpha", 0}}), flight);
    running.add(id, way);
}

}
