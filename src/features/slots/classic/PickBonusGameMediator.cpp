#include "slots/classic/PickBonusGameMediator.h"
#include "base/Log.h"
#include "base/Random.h"
#include "display/Touch.h"
#include "doors/Slots.h"
#include "texts/LocUtil.h"
#include "time/Tween.h"
#include "ui/controls/OdometerLabel.h"

namespace mediator {

using display::EventType;
using display::TouchPhase;

namespace {

constexpr double untilOthers = 1.75, untilNextStage = 1, untilEnd = 1.75; // seconds

}

void PickBonusGameMediator::postConstruct()
{
    BaseViewMediator::postConstruct();
    _miniProcessManager = _processes->createMiniProcessManager(classSimpleName(*this));
}

FrameClock& PickBonusGameMediator::clock()
{
    return _miniProcessManager ? _miniProcessManager->clock() : BaseViewMediator::clock();
}

void PickBonusGameMediator::onAddedToStage()
{
    const auto* screen = dynamic_cast<const view::PickBonusGameScreen*>(&view());
    const auto* result
        = screen ? dynamic_cast<const dataModel::bonus::PickBonusGameOutcome*>(screen->outcome().bonusResult.get()) : nullptr;
    if (!result || !result->isPlayable())
        return log(Level::ERROR, view().name() + " has no picks to show");
    _bonusResults = result;
    _bet = isSet(_bonusResults->bet) ? _bonusResults->bet : 0;
    takeStage();
}

void PickBonusGameMediator::takeStage()
{
    const auto& stages = _bonusResults->stages;
    _stageOutcome = _currentStage < stages.size() ? stages[_currentStage] : nullptr;
    _picks = _stageOutcome ? _stageOutcome->picks : dataModel::bonus::Prizes();
}

void PickBonusGameMediator::registerListeners()
{
    for (BaseSignal* signal : {_hide.get(), _remove.get()})
        listen(*signal, [this] { view().removeFromParent(true); });
}

void PickBonusGameMediator::layoutComplete()
{
    _winAmountLabel = getControl<ui::controls::OdometerLabel>(_winAmountLabelName, true);
    transitionToNextStage();
    initializePicksForNextStage();
}

void PickBonusGameMediator::onRemoveFromStage()
{
    cleanupPickFromStage();
    _miniProcessManager = nullptr;
}

// Boards

void PickBonusGameMediator::initializePicksForNextStage(bool setItemNames)
{
    _pickCount = 0;
    if (_picks.empty()) // without picks the player couldn't continue
        return checkForNextPhase();
    _indices.clear();
    for (int place = 0; place < getControlGroupLength(_currentStageBonusItemGroup); ++place)
        _indices.push_back(place);
    for (size_t i = _indices.size(); i > 1; --i)
        std::swap(_indices[i - 1], _indices[size_t(random().whole(0, int64_t(i) - 1))]);

    const size_t count = _useAllBonusItems ? _indices.size() : std::min(_indices.size(), _stageOutcome->choices.size());
    _picks.resize(std::min(_picks.size(), count));
    if (_picks.empty())
        return endGame();
    for (size_t i = 0; i < count; ++i) {
        DisplayObject* item = getControlFromGroup(_currentStageBonusItemGroup, _indices[i]);
        _miniProcessManager->tweens.kill(item->name()); // it may still be fading out
        if (setItemNames)
            item->setName("bonusItem" + std::to_string(i));
        item->setAlpha(1);
        item->setVisible(true);
        item->setTouchable(true);
        listen(*item, EventType::Touch, [this, item](const display::TouchEvent& event) {
            onTouchHover(event);
            onTouch(event, *item);
        });
    }
}

void PickBonusGameMediator::cleanupPickFromStage()
{
    for (int i = 0; i < getControlGroupLength(_currentStageBonusItemGroup); ++i)
        ignore(*getControlFromGroup(_currentStageBonusItemGroup, i), EventType::Touch);
}

// Picks

void PickBonusGameMediator::onTouch(const display::TouchEvent& event, DisplayObject& item)
{
    _lastPickedBonusItem = &item;
    if (_pickCount >= _picks.size() || !item.touchable() || !event.touch(&item, TouchPhase::Ended))
        return;
    _service->keepAlive();
    item.setTouchable(false);
    const auto prize = _picks[_pickCount];
    ++_pickCount;
    ++_totalPicks;
    pick(item, *prize);
    if (_pickCount < _picks.size())
        return;
    for (int i = 0; i < getControlGroupLength(_currentStageBonusItemGroup); ++i)
        getControlFromGroup(_currentStageBonusItemGroup, i)->setTouchable(false);
    if (_doReveal)
        later(untilOthers, [this] { showOthers(); });
    else
        checkForNextPhase();
}

void PickBonusGameMediator::pick(DisplayObject& item, const PickGamePrize& prize)
{
    if (prize.type == PickGamePrize::PAYOUT_MULTIPLIER) {
        _payoutMuliplier += prize.amount();
        updateWinAmountText();
        doPickPayoutMultiplierVisuals(item, prize);
        playSound(payoutMultiplierSound);
    } else if (prize.type == PickGamePrize::BONUS_MULTIPLIER) {
        _bonusMulitplier *= prize.amount();
        updateWinAmountText();
        doPickBounusMulitiplierVisuals(item, prize);
        playSound(bonusMultiplierSound);
    } else if (prize.type == PickGamePrize::PICKS) { // the additional picks are in the list already
        doPickBonusPickVisuals(item, prize);
        playSound(picksSound);
    } else if (prize.type == PickGamePrize::SPINS) {
        _spins += prize.amount();
        doPickSpinVisuals(item, prize);
        playSound(spinsSound);
    } else if (prize.type == PickGamePrize::BUST) {
        doPickBustVisuals(item, prize);
        playSound(bustSound);
    }
}

void PickBonusGameMediator::playSound(const std::string& id) const
{
    if (const auto& sounds = view().localSoundManager())
        sounds->play(id, "game");
}

double PickBonusGameMediator::winnings() const
{
    return std::trunc(_bet * _payoutMuliplier * _bonusMulitplier);
}

void PickBonusGameMediator::updateWinAmountText()
{
    constexpr double seconds = 1, digit = 0.1;
    if (!_winAmountLabel)
        return;
    _winAmountLabel->configureTime(seconds, digit);
    _winAmountLabel->setTargetValue(winnings());
}

std::string PickBonusGameMediator::chips(const PickGamePrize& prize) const
{
    return util::LocUtil::numberToCurrency(prize.amount() * _bet, false, false);
}

void PickBonusGameMediator::doPickPayoutMultiplierVisuals(DisplayObject& item, const PickGamePrize& prize)
{
    showPick(item, chips(prize));
}

void PickBonusGameMediator::doPickBounusMulitiplierVisuals(DisplayObject& item, const PickGamePrize& prize)
{
    showPick(item, "X" + numberText(prize.amount()));
}

void PickBonusGameMediator::showPick(DisplayObject& item, const std::string& text)
{
    constexpr double textSeconds = 2, itemSeconds = 1, itemDelay = 0.5;
    AnimationSet& tweens = _miniProcessManager->tweens;
    if (DisplayObject* label = getControl(_pickAmountLabelName)) {
        tweens.kill(_pickAmountLabelName);
        write(label, text);
        label->setX(item.x());
        label->setY(item.y());
        label->setAlpha(1);
        tweens.add(_pickAmountLabelName, Tween::to(*label, textSeconds, {{"alpha", 0}}));
    }
    tweens.kill(item.name());
    tweens.add(item.name(),
        Tween::to(item, itemSeconds, {{"alpha", 0}},
            {.delay = itemDelay, .onComplete = bind([this, &item] { bonusItemPickAnimComplete(item); })}));
}

void PickBonusGameMediator::bonusItemPickAnimComplete(DisplayObject& item)
{
    item.setVisible(false);
}

// Prizes of the other items

void PickBonusGameMediator::showOthers()
{
    const auto& choices = _stageOutcome->choices;
    size_t next = choices.size(); // the prizes of the picks come first, so the others are taken from the end
    for (size_t i = 0; i < std::min(choices.size(), _indices.size()); ++i) {
        DisplayObject* item = getControlFromGroup(_currentStageBonusItemGroup, _indices[i]);
        if (!item->visible() || item == _lastPickedBonusItem)
            continue;
        DisplayObject* label = getControlFromGroup(_currentStageBonusItemTextGroup, _indices[i]);
        if (label)
            label->setName("bonusItemLabel" + std::to_string(i));
        doReveal(*item, label, *choices[--next]);
    }
    later(untilNextStage, [this] { checkForNextPhase(); });
}

void PickBonusGameMediator::doReveal(DisplayObject& item, DisplayObject* label, const PickGamePrize& prize)
{
    constexpr double seconds = 1, delay = 0.5, dimmed = 0.75;
    item.setAlpha(dimmed);
    if (!label)
        return;
    const std::string& type = prize.type;
    if (type == PickGamePrize::PAYOUT_MULTIPLIER || type == PickGamePrize::PICKS || type == PickGamePrize::SPINS)
        write(label, chips(prize));
    else if (type == PickGamePrize::BONUS_MULTIPLIER)
        write(label, "X" + numberText(prize.amount()));
    label->setAlpha(1);
    label->setVisible(true);
    _miniProcessManager->tweens.add(label->name(), Tween::to(*label, seconds, {{"alpha", 0}}, {.delay = delay}));
}

void PickBonusGameMediator::checkForNextPhase()
{
    ++_currentStage;
    if (!_bonusResults || _currentStage >= _bonusResults->stages.size())
        return endGame();
    takeStage();
    cleanupPickFromStage();
    transitionToNextStage();
    initializePicksForNextStage();
}

void PickBonusGameMediator::endGame()
{
    later(untilEnd, [this] { showTotalWinnings(); });
}

}
