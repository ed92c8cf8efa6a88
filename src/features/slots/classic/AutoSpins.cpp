#include "slots/classic/AutoSpins.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "doors/Slots.h"
#include "kit/Label.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "time/Timeline.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace mediator {

using animations::AnimationUtil;
using view::SlotsControls;

namespace {

constexpr const char *startButtons[] = {"autoplayButton", "phoneAutoplayButton", "phoneAutoplayButtonArrow"},
                     *stopButtons[] = {"autoplayStopButton", "phoneAutoplayStopButton"};

}

AutoSpins::AutoSpins(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void AutoSpins::setUp()
{
    showButtons();
    showSocialSpinCount();
    for (const bool isPhone : {false, true}) {
        if (auto* button = view().getButton(isPhone ? "phoneAutoplayButton" : "autoplayButton", true))
            listen(*button, display::EventType::Triggered, [this, button, isPhone] {
                _commonSounds->playSoundFromList("UI_Slots_AutoPlay");
                _service->keepAlive();
                _picker->toggle(view(), *button, /*isAbove=*/!isPhone);
            });
    }
    for (const char* name : stopButtons) {
        listen(view().getButton(name, true), display::EventType::Triggered, [this] {
            _commonSounds->playSoundFromList("UI_Slots_AutoPlay_Stop");
            stopSocialSpins();
            stop();
        });
    }
    listen(
        view().getButtonFromGroup("socialSpinsButton", 0, true), display::EventType::Triggered, &AutoSpins::onSocialSpinButton);
    listen(*_picked, &AutoSpins::start);
    listen(*_refresh, &AutoSpins::showSocialSpinCount);
    listen(_bank->onUpdateSocialSpinCount, &AutoSpins::showSocialSpinCount);
    listen(_bank->shareSocialSpinsSignal, &AutoSpins::share);
}

void AutoSpins::tellWhatWaits(AfterSpin& now) const
{
    now.autoSpins = _autoplayCount;
    now.isInSocialSpins = _usesSocialSpins;
}

// If the gate is shut, Spins repeats the step when it opens.
bool AutoSpins::play(WhatFollows::Step step)
{
    if (step == WhatFollows::Rest) {
        stop();
        stopSocialSpins();
        return false;
    }
    if (step != WhatFollows::AutoSpin && step != WhatFollows::SocialSpin)
        return false;
    const bool isSocialSpin = step == WhatFollows::SocialSpin;
    if (isSocialSpin ? !hasSocialSpin() : _autoplayCount <= 0) {
        if (isSocialSpin)
            stopSocialSpins(); // the player has read their sum
        machine().goOn();
        return true;
    }
    if (!std::ranges::all_of(machine().parts(), &MachinePart::letsNextSpinFollow)) {
        machine().take({WhatFollows::None, step, WhatFollows::Breath});
        return true;
    }
    if (!machine().spins().mainAction(isSocialSpin ? Spins::SocialSpin : Spins::Autoplay) && machine().gate().isOpen())
        machine().play(WhatFollows::Rest); // refused, e.g. for lack of chips
    return true;
}

// Requested spins may still be refused, so they are counted only now.
void AutoSpins::spinBegins(SpinKind kind)
{
    if (kind == SpinKind::Social) {
        showSocialSpinControls();
        _bank->decrementSocialSpinCount(spec().id);
        showSocialSpinCount();
    } else if (kind == SpinKind::Bet && _autoplayCount > 0) {
        --_autoplayCount;
        log(Level::DEBUG, "AutoSpin called. Remaining: " + std::to_string(_autoplayCount));
        showButtons();
    }
}

void AutoSpins::spinEnds(const Answer& answer)
{
    countWin(answer.spinPayout());
    if (std::ranges::any_of(answer.outcomes, [](const auto& outcome) { return outcome && outcome->socialSpins > 0; }))
        _bank->shareSocialSpinsSignal.dispatch();
}

void AutoSpins::countWin(double amount)
{
    constexpr const char* sum = "socialSpinsWinAmount";
    if (machine().spins().kind() == SpinKind::Social)
        view().setContextValue(sum, view().getContextValue(sum).numberOr(0) + amount);
}

// Number chosen by the player

void AutoSpins::turnsTo(SpinKind kind)
{
    _areBets = kind == SpinKind::Bet;
    showButtons();
}

void AutoSpins::showButtons()
{
    const bool isOn = _isAutoplayOn, canStart = !isOn && !spec().tournament;
    for (const char* name : startButtons)
        view().setShownIfThere(name, canStart);
    for (const char* name : stopButtons)
        view().setShownIfThere(name, isOn);
    view::setShown(view().getControlFromGroup("autoplayMeter", 0, true), isOn && _areBets);
    for (int i = 0; i < view().getControlGroupLength("autoplaySpinsRemainingAmount"); ++i) {
        constexpr double digitTime = 0.1; // seconds
        auto* count = view().getFromGroup<ui::controls::OdometerLabel>("autoplaySpinsRemainingAmount", i);
        if (count && isOn && _autoplayCount < count->value()) { // a spin less
            count->configureStep(1, digitTime);
            count->setTargetValue(_autoplayCount);
        } else if (count)
            count->forceValue(_autoplayCount);
    }
    if (auto* count = view().getLabel("phoneAutoplaySpinsRemainingAmount", true))
        count->setText(std::to_string(_autoplayCount));
    else if (auto* button = view().getButton("phoneAutoplayStopButton", true))
        button->setData({_autoplayCount});
}

void AutoSpins::start(int count)
{
    constexpr double delay = 0.25; // seconds
    stopSocialSpins();
    view().playSound("autoplayClick");
    _isAutoplayOn = true;
    _autoplayCount = count;
    showButtons();
    _firstSpin = view().machineClock().clock().after(delay, bind([this] {
        if (machine().gate().isOpen())
            play(WhatFollows::AutoSpin);
        else if (machine().spins().areReelsAtRest()) // otherwise it follows the running spin
            machine().spins().mainAction(Spins::Autoplay); // begins when the gate opens; play() could replace a free spin
    }));
}

void AutoSpins::stop()
{
    _firstSpin.cancel();
    if (!std::exchange(_isAutoplayOn, false))
        return;
    log(Level::DEBUG, "killAutoSpin called. Remaining: " + std::to_string(std::exchange(_autoplayCount, 0)));
    showButtons();
}

// Social spins

int32_t AutoSpins::socialSpinCount() const
{
    return _bank->getSocialSpinCount(spec().id);
}

void AutoSpins::showSocialSpinCount()
{
    const int32_t count = socialSpinCount();
    view::write(view().getFromGroup<kit::Label>("numSocialSpins", 0, true), std::to_string(count));
    if (auto* button = view().getButtonFromGroup("socialSpinsButton", 0, true))
        button->setEnabled(count > 0);
    if (_usesSocialSpins)
        view().controls().setSocialSpinsRemaining(count);
    auto* sparks = view().getFromGroup<ui::controls::ZAZParticleSystem>("socialSpinSparks", 0, true);
    const auto* group = view().getControl("socialSpinsButtonGroup", true);
    if (!sparks)
        return;
    if (count > 0 && group && group->visible())
        sparks->start();
    else
        sparks->stop();
}

void AutoSpins::onSocialSpinButton()
{
    _service->keepAlive();
    const bool isAtRest = machine().spins().areReelsAtRest();
    if (_usesSocialSpins || machine().hasFreeSpins() || (isAtRest && !machine().gate().isOpen()))
        return;
    stop();
    if (socialSpinCount() <= 0)
        return;
    _usesSocialSpins = true;
    machine().tell(&MachinePart::turnsTo, SpinKind::Social);
    if (isAtRest) // otherwise they follow the running spin
        play(WhatFollows::SocialSpin);
}

void AutoSpins::showSocialSpinControls()
{
    view().controls().setSocialSpinsRemaining(socialSpinCount());
    view().controls().hide(SlotsControls::Main);
    view().controls().show(SlotsControls::SocialSpins);
}

void AutoSpins::stopSocialSpins()
{
    if (!std::exchange(_usesSocialSpins, false))
        return;
    view().controls().hide(SlotsControls::SocialSpins);
    view().controls().show(SlotsControls::Main);
    machine().tell(&MachinePart::turnsTo, SpinKind::Bet);
}

// Giving social spins to the others

void AutoSpins::share()
{
    _commonSounds->playSoundFromList("UI_Slots_SocialSpin_Receive");
    if (!view().play("socialSpinsOutcome", "socialSpinsOutcome", bind(&AutoSpins::sendCoins)))
        sendCoins();
}

void AutoSpins::sendCoins()
{
    const auto* from = view().getControl("socialSpinsOutcome", true);
    for (const auto& neighbour : _bank->players()) {
        if (from && neighbour && neighbour->playerId != _player->playerId)
            sendCoin(neighbour->seatNumber, *from);
    }
    showSocialSpinCount();
}

void AutoSpins::sendCoin(int32_t seat, const display::DisplayObject& from)
{
    constexpr double flight = 1, flash = 0.05; // seconds
    auto* coin = view().getControlFromGroup("socialSpinShareCoin", seat, true);
    const auto* to = view().getControlFromGroup(view().seatNames().picture, seat, true);
    if (!coin || !coin->parent() || !to)
        return;
    const std::string id = "socialSpinShare" + std::to_string(seat);
    auto& running = view().machineClock().tweens;
    running.complete(id);
    auto way = Timeline::make();
    way->insert(Tween::to(*coin, flash, {{"alpha", 1}}), 0);
    way->insert(AnimationUtil::arcTo(*coin, flight, AnimationUtil::middleOf(from, *coin->parent()),
                    AnimationUtil::middleOf(*to, *coin->parent()), {.ease = ease::linear}),
        0);
    way->insert(Tween::to(*coin, flash, {{"alpha", 0}}), flight - flash);
    running.add(id, way);
}

}
