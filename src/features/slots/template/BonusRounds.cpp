#include "slots/template/BonusRounds.h"
#include "animations/AnimationUtil.h"
#include "doors/Accounts.h"
#include "doors/BonusGames.h"
#include "doors/Slots.h"
#include "kit/Label.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "reflect/PropertyRef.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SpinCycle.h"
#include "slots/template/WinCelebrations.h"
#include "sounds/Presses.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using animations::AnimationUtil;
using view::WinDisplay;

namespace {

constexpr int mysteryItems = 3;
constexpr double mysteryTime = 2; // seconds in which the player sees what was picked

}

BonusRounds::BonusRounds(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
{
    onEnter("waiting_for_bonus_game", &BonusRounds::enterWaiting);
    onLeave("waiting_for_bonus_game", [this] { view().wins().kill(WinDisplay::Silently); });
    onEnter("bonus_game_intro", &BonusRounds::enterIntro);
    onEnter("bonus_game", &BonusRounds::enterGame);
    onEnter("bonus_game_summary", &BonusRounds::enterSummary);
    onEnter("bonus_game_outro", &BonusRounds::enterOutro);
    onEnter("mystery_bonus", &BonusRounds::enterMystery);
    onLeave("mystery_bonus", &BonusRounds::leaveMystery);
}

const data::betable::SlotsOutcome* BonusRounds::bonusOutcome(const Answer& answer)
{
    for (const auto& outcome : answer.outcomes) {
        if (outcome && outcome->bonusResult)
            return outcome.get();
    }
    return nullptr;
}

bool BonusRounds::start(const Answer& answer)
{
    _outcome = bonusOutcome(answer);
    if (!_outcome)
        return false;
    _machine.state().visit().clear(); // a press on the spin button would skip the game
    _machine.changeStateAfter(0, "waiting_for_bonus_game");
    return true;
}

bool BonusRounds::hasSavedGame() const
{
    return bool(_games->unfinished(_bank->machineState.get()));
}

bool BonusRounds::resumeSavedGame()
{
    _outcome = _games->unfinished(_bank->machineState.get());
    return bool(_outcome);
}

void BonusRounds::enterWaiting()
{
    view().playSound("bonusGameSuccess");
    if (spec().dynamicMusic) {
        sounds().fadeInMusic(); // the reels have silenced it, and its level may be the right one already
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_MEDIUM);
    } else
        _machine.spins().playMusic("bonusMusic");
    const Ref<const Answer> answer = _machine.answer;
    view().wins().highlightBonusOrFreeSpinLine(
        *answer, WinDisplay::BonusGame, whileHere([this] { _machine.changeStateAfter(0, "bonus_game_intro"); }));
}

void BonusRounds::enterIntro()
{
    _service->keepAlive();
    _hideHud->dispatch();
    listenOnceHere(view().showBonusGameIntroComplete, [this] { _machine.changeStateAfter(0, "bonus_game"); });
    view().showBonusGameIntro();
}

void BonusRounds::enterGame()
{
    _service->keepAlive();
    _result = {};
    const auto goOn = whileHere([this](const Value& result) {
        _result = result;
        _machine.changeStateAfter(0, "bonus_game_summary");
    });
    _game = _games->open(spec(), *_outcome, goOn);
    if (!_game) {
        view().hideBonusGameIntro();
        return _machine.changeStateAfter(0, "bonus_game_summary");
    }
    _machine.pauseProcessingActions();
    _drawingPause = mainLoop().pauseDrawing();
    listenOnceHere(_game->layoutCompleteSignal, [this] {
        _drawingPause.reset();
        view().hideBonusGameIntro();
        view().hideView();
    });
    // The game is also removed if it fails to load.
    _game->once(display::EventType::RemovedFromStage, whileHere([this] {
        _drawingPause.reset();
        view().hideBonusGameIntro();
        _machine.changeStateAfter(0, "bonus_game_summary");
    }));
    _layers->layerAddChild(view::Layer::GAME, _game);
}

void BonusRounds::removeGame()
{
    if (_game)
        std::exchange(_game, nullptr)->removeFromParent(true);
}

void BonusRounds::disposing()
{
    _drawingPause.reset();
    _remove->dispatch();
    TemplatePart::disposing();
}

void BonusRounds::enterSummary()
{
    const Ref<const Answer> answer = _machine.answer;
    const double bonus = _result.has("score") ? _result["score"].toNumber() : answer ? answer->bonusPayout() : 0;
    _machine.bookWin();
    if (_result.has("score")) // the server has paid the score after its answer to the spin
        _playerService->forceUpdatePlayerData();
    view().controls().setWinAmount((answer ? answer->spinPayout() : 0) + bonus);
    if (spec().dynamicMusic)
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
    else
        sounds().stopMusic();
    const bool isBig = answer && _machine.wins().hasBigWinBonusGame(*answer, bonus);
    _machine.wins().showPayoutFrame(
        {bonus, isBig, WinCelebrations::Frame::Bonus, {}, answer ? std::string(_result["signedData"].text()) : ""},
        whileHere([this] { _machine.changeStateAfter(0, "bonus_game_outro"); }));
}

void BonusRounds::enterOutro()
{
    _service->keepAlive();
    _showHud->dispatch();
    if (_game) {
        removeGame();
        view().showView();
        _machine.startProcessingActions();
    }
    listenOnceHere(view().showBonusGameOutroComplete, [this] {
        view().hideBonusGameOutro();
        _machine.spins().handleSpinContinue();
    });
    view().showBonusGameOutro();
}

// Mystery bonus

bool BonusRounds::takeMystery(const Answer& answer)
{
    return answer.hasMysteryBonus() && !std::exchange(_hasHadMystery, true);
}

void BonusRounds::enterMystery()
{
    _isPicked = false;
    _machine.bets().killAutoSpin();
    if (spec().dynamicMusic) {
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_LOW);
    } else {
        view().playSound("mysteryBonusStart");
        _machine.spins().playMusic("introMysteryBonusMusic", SpinCycle::Music::UntilNextSpin);
    }
    bool canPick = true;
    for (int i = 0; i < mysteryItems; ++i)
        canPick &= view().hasControl("HitBox" + std::to_string(i + 1));
    if (!canPick)
        return showMystery();
    for (int i = 0; i < mysteryItems; ++i) {
        if (auto* button = view().getControl("HitBox" + std::to_string(i + 1)))
            button->on(display::EventType::Triggered, whileHere([this, i] { pick(i); }));
    }
}

// Layouts without items to pick show the result by themselves, in the last second.
void BonusRounds::showMystery()
{
    constexpr double showTime = 1; // seconds
    const double delay = spec().mysteryBonusDelay;
    view().setContextValue("MysteryBonusDelay", delay);
    laterHere(std::max(0., delay - showTime), [this, delay, showTime] {
        const bool isSocial = _machine.answer && _machine.answer->spinType == Answer::SPINTYPE_SOCIAL;
        const Callback<> goOn = whileHere([this, isSocial] { _machine.spins().decide(isSocial ? mysteryTime : 0); });
        if (!view().play("EndMysteryBonusAnim", "EndMysteryBonusAnim", goOn))
            laterHere(std::min(delay, showTime), [goOn] { goOn(); });
    });
}

void BonusRounds::leaveMystery()
{
    constexpr double soundDelay = 1.5; // seconds
    if (spec().dynamicMusic)
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
    else
        later(soundDelay, [this] { view().playSound("mysteryBonusEnd"); });
}

void BonusRounds::pick(int item)
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer || std::exchange(_isPicked, true))
        return sounds::Presses::answered(); // too late: nothing more happens
    view().playSound("mysteryBonusReveal");
    const bool bringsSpins = answer->freeSpinsAwarded > 0, bringsGame = answer->bonusPayout() > 0;
    const char* reveal = bringsSpins ? "revealPicks" : bringsGame ? "revealBonus" : "reveal";
    auto* label = view().getFromGroup<kit::Label>("pickItemValue", item, true);
    if (label && !bringsSpins && !bringsGame)
        label->setPlainText(util::LocUtil::numberToCurrency(answer->payout, false, false));
    for (int i = 0; i < view().getControlGroupLength("pickItem"); ++i)
        AnimationUtil::animate(view().getControlFromGroup("pickItem", i), i == item ? reveal : "gameOverReveal");
    _machine.spins().decide(mysteryTime);
    if (spec().dynamicMusic) // not before decide(), where a win lets the music fade out
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
}

// Values that the machine keeps between spins

void BonusRounds::refreshSpinResponseVariables()
{
    if (_machine.answer) {
        for (const auto& variable : _machine.answer->spinResponseVariables) {
            if (variable)
                show(*variable, variable->currentValue);
        }
        return;
    }
    // Before the first spin they are in the player record.
    const auto* remembered = _player->slotsPlayer ? _player->slotsPlayer->themeState.find(spec().id) : nullptr;
    if (!remembered || !*remembered)
        return;
    const auto& state = **remembered;
    for (const auto& variable : spec().spinResponseVariables) {
        if (const PropertyRef known(state.exactClass(), variable->serverVar); known.kind() != PropertyRef::None)
            show(*variable, known.get(state).toInt32());
    }
}

void BonusRounds::show(const dataModel::slots::SpinResponseVariable& variable, int32_t value)
{
    auto& shown = _variables.try_emplace(variable.key(), variable).first->second;
    if (const auto telling = shown.refresh(value); telling.isDue)
        view().setContextValue(variable.clientVar, value, telling.isForced);
}

}
