#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "display/Touch.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/LocLabel.h"

namespace dataModel::bonus {

Prizes PickBonusGameOutcomeHelper::unpicked() const
{
    return choices.size() > picks.size() ? Prizes(choices.begin() + ptrdiff_t(picks.size()), choices.end()) : Prizes();
}

PickStages playableStages(const PickBonusGameOutcome& outcome, const slots::PickBonusGame& rules)
{
    using P = PickGamePrize;
    size_t numPicks = 0;
    for (const auto& stage : outcome.stages)
        numPicks += stage->picks.size();
    PickStages stages;
    for (const auto& stage : outcome.stages) {
        PickBonusGameOutcomeHelper played;
        for (const auto& choice : stage->choices)
            played.choices.push_back(choice->type == P::BONUS_MULTIPLIER ? choice : choice->times(outcome.bet));
        for (const auto& pick : stage->picks) {
            if (pick->type == P::GOTO)
                continue;
            if (pick->type == P::PICKS_REMAIN_MULTIPLIER)
                played.picks.push_back(pick->times((pick->amount2 - double(numPicks)) * outcome.bet));
            else if (pick->type == P::PAYOUT_MULTIPLIER || pick->type == P::PICKS_PAYOUT_MULTIPLIER)
                played.picks.push_back(pick->times(outcome.bet));
            else
                played.picks.push_back(pick);
            if (const double amount = played.picks.back()->amount(); isSet(amount)) // a bust has no amount
                played.total += amount;
        }
        if (stages.size() < rules.stages.size())
            played.neededToAdvance = rules.stages[stages.size()]->threshold() * outcome.bet;
        played.initialPicks = stage->initialPicks;
        played.revealOnStage = rules.revealOnStage;
        stages.push_back(std::move(played));
    }
    return stages;
}

}

namespace view {

using dataModel::slots::PickBonusGame;

namespace {

const PickBonusGame* pickGameOf(const dataModel::spec::PaytableEntry& entry)
{
    return entry.payouts.empty() ? nullptr : dynamic_cast<const PickBonusGame*>(entry.payouts[0].get());
}

// The rules of the paytable entry that has won, or else those of the first pick game.
Ref<const PickBonusGame> rulesOf(const dataModel::spec::SlotMachineSpec& machine, const std::string& pteName)
{
    const PickBonusGame* first = nullptr;
    for (const auto& entry : machine.paytable) {
        const PickBonusGame* rules = pickGameOf(*entry);
        if (rules && entry->name == pteName)
            return rules;
        if (!first)
            first = rules;
    }
    return first ? Ref<const PickBonusGame>(first) : make<PickBonusGame>();
}

}

SlotsTemplateMultilevelPickBonusGameView::SlotsTemplateMultilevelPickBonusGameView(
    const SlotMachineSpec& spec, const std::string& layout, const SlotsOutcome& result, Finished finished)
    : SlotsTemplateBonusGameView(spec, layout, result, std::move(finished))
    , _rules(rulesOf(spec, result.pteName))
    , _stages(playableStages(static_cast<const Outcome&>(outcome()), *_rules))
{
    _viewContext.set("totalStages", double(_rules->stages.size()));
    _viewContext.set("betAmount", Value(bet()).toText());
    _viewContext.set("totalAmount", amountText(0));
    for (size_t i = 0; i < _stages.size(); ++i) {
        _viewContext.set("threshold" + std::to_string(i), amountText(_stages[i].neededToAdvance));
        _viewContext.set("stageResults" + std::to_string(i), amountText(_stages[i].total));
    }
}

const dataModel::bonus::Prizes& SlotsTemplateMultilevelPickBonusGameView::stagePicks(int stage) const
{
    static const dataModel::bonus::Prizes none;
    return size_t(stage) < _stages.size() ? _stages[size_t(stage)].picks : none;
}

}

namespace mediator {

using animations::AnimationUtil;
using display::TouchPhase;

namespace {

std::string plain(double number) // without trailing zeros: 2, 2.5
{
    return Value(number).toText();
}

bool hasAnimation(const display::DisplayObject& item, const char* name)
{
    auto* animated = dynamic_cast<const ui::controls::AnimatedDisplayObjectContainer*>(&item);
    return animated && animated->hasAnimation(name);
}

}

view::SlotsTemplateMultilevelPickBonusGameView& SlotsTemplateMultilevelPickBonusGameMediator::game() const
{
    return static_cast<view::SlotsTemplateMultilevelPickBonusGameView&>(view());
}

const dataModel::bonus::PickStages& SlotsTemplateMultilevelPickBonusGameMediator::stages() const
{
    return game().bonusStageOutcomes();
}

// The board

bool SlotsTemplateMultilevelPickBonusGameMediator::hasBoards() const
{
    return !stages().empty() && stages()[0].revealOnStage;
}

std::string SlotsTemplateMultilevelPickBonusGameMediator::boardName() const
{
    return hasBoards() ? "pickItem" + std::to_string(_stageIndex) : "pickItem";
}

std::vector<display::DisplayObject*> SlotsTemplateMultilevelPickBonusGameMediator::board() const
{
    std::vector<Item*> items;
    for (int i = 0; i < getControlGroupLength(boardName()); ++i)
        items.push_back(getControlFromGroup(boardName(), i));
    return items;
}

bool SlotsTemplateMultilevelPickBonusGameMediator::isBoardOpen() const
{
    return std::ranges::any_of(board(), [](Item* item) { return item->touchable(); });
}

// Index of the current board's first label: the labels of all boards are one group.
int SlotsTemplateMultilevelPickBonusGameMediator::labelOffset() const
{
    int offset = 0;
    for (int stage = 0; hasBoards() && stage < _stageIndex; ++stage)
        offset += getControlGroupLength("pickItem" + std::to_string(stage));
    return offset;
}

void SlotsTemplateMultilevelPickBonusGameMediator::writeValue(int index, const std::string& text, const char* group)
{
    write(getFromGroup<kit::Label>(group, labelOffset() + index, true), text);
}

// Start

void SlotsTemplateMultilevelPickBonusGameMediator::onIntroEnd()
{
    setStagePicksRemaining(stages().empty() ? 0 : stages()[0].picksAtStart());
}

void SlotsTemplateMultilevelPickBonusGameMediator::onStartGame()
{
    const int numBoards = hasBoards() ? int(stages().size()) : 1;
    for (int i = 0; i < numBoards; ++i) {
        const std::string name = hasBoards() ? "pickItem" + std::to_string(i) : "pickItem";
        for (int at = 0; at < getControlGroupLength(name); ++at) {
            Item* item = getControlFromGroup(name, at);
            item->setTouchable(true);
            listen(*item, display::EventType::Touch,
                [this, item, at](const display::TouchEvent& event) { onTouch(event, *item, at); });
        }
    }
    if (!hasPicksLeft() || !isBoardOpen())
        return finalStageTransitionComplete();
    view().playAnimation("stage0Intro");
    _totalPicksRemaining = game().rules().picks();
    setContextText("totalMultiplier", "X" + plain(_currentMultiplier));
    setContextValue("totalPicksRemaining", _totalPicksRemaining);
}

void SlotsTemplateMultilevelPickBonusGameMediator::onTouch(const display::TouchEvent& event, Item& item, int index)
{
    if (!hasPicksLeft())
        return;
    hover(event.touch(&item, TouchPhase::Hover) ? &item : nullptr);
    if (!event.touch(&item, TouchPhase::Ended) || !item.touchable())
        return;
    onPickItemClick(item, index);
}

// Taps

void SlotsTemplateMultilevelPickBonusGameMediator::onPickItemClick(Item& item, int index)
{
    setStagePicksRemaining(_stagePicksRemaining - 1);
    setContextValue("totalPicksRemaining", --_totalPicksRemaining);
    item.setTouchable(false);
    setContextValue("currentStage", _stageIndex);
    const bool isChance = isChanceCard(nextPick());
    const char* reveal = apply(nextPick(), index);
    AnimationUtil::animate(&item, isChance ? "chanceReveal" : reveal, bind([this] { onRevealAnimationComplete(); }));
    finishTap(isChance);
    setContextValue("pickIndex", _pickIndex);
    if (!isChance)
        creditRemainingPicks();
}

void SlotsTemplateMultilevelPickBonusGameMediator::finishTap(bool isChance)
{
    if (!isChance)
        view().playAnimation("pickItemRevealStart");
    if (_totalPointsWithMult == 0)
        _totalPointsWithMult = _totalPickPoints;
    setContextText("totalAmountWithMultiplier", amountText(_totalPointsWithMult));
    ++_pickIndex;
}

const char* SlotsTemplateMultilevelPickBonusGameMediator::apply(const Prize& prize, int index)
{
    const double amount = prize.amount();
    const std::string& type = prize.type;
    if (type == Prize::PAYOUT_MULTIPLIER) {
        writeValue(index, amountText(amount));
        tellAttributes(prize);
        setContextValue("pickBetMultiplier", prize.origAmount());
        tellPick(amountText(amount), amount);
        earn(amount);
        _staggeredStageTotals.push_back(amountText(_stagePickPoints));
        tellTotal();
        game().playSound("bonusPickSound");
        return "reveal";
    }
    if (type == Prize::BONUS_MULTIPLIER || type == Prize::BONUS_MULTIPLIER_ADDITION) {
        writeValue(index, "X" + plain(amount));
        tellPick("X" + plain(amount), amount);
        multiply(amount);
        if (tellsNumbers())
            setContextText("totalMultiplier", "X" + plain(_currentMultiplier));
        game().playSound("bonusMultiplier");
        return "revealMultiplier";
    }
    if (type == Prize::PICKS_BONUS_MULTIPLIER) {
        const std::string picks = "+" + plain(prize.amount2);
        writeValue(index, "X" + plain(amount) + " and " + picks + " picks");
        tellPick("X" + plain(amount), amount);
        tellPick(picks, prize.amount2);
        multiply(amount);
        addPicks(prize.amount2);
        game().playSound("bonusMultiplier");
        return "revealMultiplierPick";
    }
    if (type == Prize::PICKS) {
        writeValue(index, "+" + plain(amount));
        tellPick("+" + plain(amount), amount);
        addPicks(amount);
        setContextValue("totalPicksRemaining", _totalPicksRemaining);
        _totalPointsWithMult += amount * _currentMultiplier;
        return "revealPicks";
    }
    if (type == Prize::BUST) {
        game().playSound("bonusFail");
        return "revealBust";
    }
    if (type == Prize::BUST_MULTIPLIER) {
        writeValue(index, "x" + plain(amount));
        tellPick("x" + plain(amount), amount);
        _totalPickPoints *= amount;
        _stagePickPoints *= amount;
        multiply(amount);
        _staggeredStageTotals.push_back(amountText(_stagePickPoints));
        tellTotal();
        game().playSound("bonusFail");
        return "revealBustMultiplier";
    }
    log(Level::WARNING, "This game shows no prize of the type " + type);
    return "reveal"; // it counts as revealed, so that the stage can end
}

void SlotsTemplateMultilevelPickBonusGameMediator::tellAttributes(const Prize& prize)
{
    for (const auto& [name, value] : prize.attributes.entries())
        layout().context.setUnread(name, value);
}

void SlotsTemplateMultilevelPickBonusGameMediator::tellPick(const std::string& text, double number)
{
    setContextText("pickAmount", text);
    if (tellsNumbers())
        setContextValue("pickAmountNum", number);
}

void SlotsTemplateMultilevelPickBonusGameMediator::tellTotal()
{
    setContextText("totalAmount", amountText(_totalPickPoints));
    setContextValue("totalAmountNum", _totalPickPoints);
}

void SlotsTemplateMultilevelPickBonusGameMediator::setStagePicksRemaining(double count)
{
    _stagePicksRemaining = count;
    setContextValue("picksRemaining", count);
}

void SlotsTemplateMultilevelPickBonusGameMediator::addPicks(double count)
{
    setStagePicksRemaining(_stagePicksRemaining + count);
    _totalPicksRemaining = std::trunc(_totalPicksRemaining + count);
}

void SlotsTemplateMultilevelPickBonusGameMediator::earn(double chips)
{
    _totalPickPoints += chips;
    _stagePickPoints += chips;
    _totalPointsWithMult += chips * _currentMultiplier;
}

void SlotsTemplateMultilevelPickBonusGameMediator::multiply(double factor)
{
    _totalPointsWithMult *= factor;
    _currentMultiplier *= factor;
}

// A prize for unused picks is credited without a tap.
void SlotsTemplateMultilevelPickBonusGameMediator::creditRemainingPicks()
{
    if (!hasPicksLeft() || nextPick().type != Prize::PICKS_REMAIN_MULTIPLIER)
        return;
    const double amount = nextPick().amount();
    _stagePickPoints += amount;
    setContextValue("picksRemainAmountCredit", amount > 0 ? Value(amount) : Value(""));
    _totalPointsWithMult += amount * _currentMultiplier;
    ++_pickIndex;
    onRevealAnimationComplete();
}

// End of a reveal, of a stage and of the game

void SlotsTemplateMultilevelPickBonusGameMediator::countReveal()
{
    ++_stagePickAnimationsComplete;
    if (auto* translated = getLocLabel("totalPickPoints", true))
        translated->setData({_totalPickPoints});
    else
        writeIfThere("totalPickPoints", amountText(_totalPickPoints));
}

void SlotsTemplateMultilevelPickBonusGameMediator::showNextStageTotal()
{
    if (_staggeredStageTotals.empty())
        return;
    setContextText("staggeredStageTotalAmount", _staggeredStageTotals.front());
    _staggeredStageTotals.erase(_staggeredStageTotals.begin());
}

void SlotsTemplateMultilevelPickBonusGameMediator::onRevealAnimationComplete()
{
    countReveal();
    // Prizes that are left when the board is empty aren't revealed here; the machine's summary contains them.
    if (_stagePickAnimationsComplete >= _pickIndex && (!hasPicksLeft() || !isBoardOpen())) {
        revealUnpickedStageValues();
        closeStage();
    }
    showNextStageTotal();
    view().playAnimation("pickItemRevealEnd");
}

void SlotsTemplateMultilevelPickBonusGameMediator::closeStage()
{
    if (!std::exchange(_isStageClosing, true))
        game().play("stage" + std::to_string(_stageIndex) + "Outro", bind([this] { pickStageTransitionComplete(); }));
}

void SlotsTemplateMultilevelPickBonusGameMediator::revealUnpickedStageValues()
{
    const auto& stage = stages()[size_t(_stageIndex)];
    if (stages().size() < 2)
        return;
    const auto rest = stage.unpicked();
    auto first = rest.begin(), last = rest.end();
    const std::string name = "pickItem" + std::to_string(_stageIndex);
    for (int i = 0; i < getControlGroupLength(name); ++i) {
        Item* item = getControlFromGroup(name, i);
        if (!item->touchable())
            continue;
        if (item->parent() && !item->parent()->visible()) {
            last -= first != last;
            continue;
        }
        if (first != last) {
            const Prize& prize = **first++;
            tellAttributes(prize);
            writeValue(i, prize.type == Prize::BONUS_MULTIPLIER ? "X" + plain(prize.amount()) : amountText(prize.amount()));
            setContextText("pickBetMultiplier", plain(prize.origAmount()) + "x");
            if (prize.attributes.has("type"))
                writeValue(i, prize.attributes["type"].toText(), "pickItemName");
        }
        playOn(*item, "gameOverRevealStage");
    }
}

void SlotsTemplateMultilevelPickBonusGameMediator::pickStageTransitionComplete()
{
    ++_stageIndex;
    _pickIndex = _stagePickAnimationsComplete = 0;
    _stagePickPoints = 0;
    _staggeredStageTotals.clear();
    _isStageClosing = false;
    setStagePicksRemaining(hasPicksLeft() ? stages()[size_t(_stageIndex)].picksAtStart() : 0);
    if (hasPicksLeft())
        openBoard();
    if (hasPicksLeft() && isBoardOpen()) {
        setContextValue("staggeredStageTotalAmount", 0);
        view().playAnimation("stage" + std::to_string(_stageIndex) + "Intro");
        return;
    }
    _stageIndex = int(stages().size()); // ignore further taps
    if (!layout().animation.hasAnimation("gameOverReveal") || std::exchange(_hasRevealedAll, true))
        return finalStageTransitionComplete();
    revealUnpickedValues();
    game().play("gameOverReveal", bind([this] { finalStageTransitionComplete(); }));
}

void SlotsTemplateMultilevelPickBonusGameMediator::revealUnpickedValues()
{
    const auto rest = stages().back().unpicked();
    auto next = rest.begin();
    const std::vector<Item*> items = board();
    for (int i = 0; i < int(items.size()) && next != rest.end(); ++i) {
        Item& item = *items[size_t(i)];
        if (!item.touchable())
            continue;
        const Prize& prize = **next++;
        writeValue(i, amountText(prize.amount()));
        setContextText("pickBetMultiplier", plain(prize.origAmount()) + "x");
        const char* reveal = "gameOverReveal";
        if (prize.type == Prize::PICKS && hasAnimation(item, "gameOverPicksReveal"))
            reveal = "gameOverPicksReveal";
        else if (prize.type == Prize::PICKS_BONUS_MULTIPLIER && hasAnimation(item, "gameOverPickBonusReveal"))
            reveal = "gameOverPickBonusReveal";
        playOn(item, reveal);
    }
}

void SlotsTemplateMultilevelPickBonusGameMediator::finalStageTransitionComplete()
{
    game().playSound("bonusSuccess");
    onShowBonusGameInternalOutro();
}

}
