#include "bonusGames/SlotsTemplateMultilevelPickBonusAndLoseGameView.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "core/MathUtil.h"

namespace mediator {

using animations::AnimationUtil;

namespace {

constexpr double resetTime = 1; // seconds from one thing that comes back to the next

}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::onPickItemClick(Item& item, int index)
{
    setStagePicksRemaining(_stagePicksRemaining - 1);
    item.setTouchable(false);
    setContextValue("currentStage", _stageIndex);
    _types[index] = nextPick().type;
    AnimationUtil::animate(&item, applyHere(nextPick(), index), bind([this, index] { revealed(index); }));
    finishTap();
}

const char* SlotsTemplateMultilevelPickBonusAndLoseGameMediator::applyHere(const Prize& prize, int index)
{
    const double amount = prize.amount();
    if (prize.type == Prize::PICKS) {
        tellAttributes(prize);
        _picksGained = toInt32(amount);
        const std::string text = "+" + Value(amount).toText();
        tellPick(text, amount);
        writeValue(index, text);
        _totalPointsWithMult += amount * _currentMultiplier;
    } else if (prize.type == Prize::PICKS_PAYOUT_MULTIPLIER) {
        tellAttributes(prize);
        earn(amount);
        _picksGained = toInt32(prize.amount2);
        const std::string text = amountText(amount);
        tellPick(text, amount);
        writeValue(index, text);
    } else {
        return apply(prize, index);
    }
    setStagePicksRemaining(_stagePicksRemaining + _picksGained);
    return "revealPicks";
}

// Any item of the board may have to go or to come back.
std::vector<display::DisplayObject*> SlotsTemplateMultilevelPickBonusAndLoseGameMediator::shuffled(bool isOpen) const
{
    std::vector<Item*> items = board();
    std::erase_if(items, [isOpen](Item* item) { return item->touchable() != isOpen; });
    util::VectorUtil::shuffle(items, random());
    return items;
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::revealed(int index)
{
    const std::string type = _types[index];
    countReveal();
    showNextStageTotal();
    if (type == Prize::PICKS_PAYOUT_MULTIPLIER)
        addPicks();
    else if (type != Prize::PICKS && isBoardOpen())
        removePick();
    endStageWhenOver();
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::removePick()
{
    Item& item = *shuffled(true).back();
    item.setTouchable(false);
    const std::vector<Item*> items = board();
    writeValue(int(std::ranges::find(items, &item) - items.begin()), ""); // it may have been open before
    ++_numRemoving;
    AnimationUtil::animate(&item, "remove", bind([this] {
        --_numRemoving;
        showNextStageTotal();
        endStageWhenOver();
    }));
    playOn(item, "gameOverReveal");
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::addPicks()
{
    if (_picksGained >= 1 && _picksGained <= 4)
        playResetAnimations(shuffled(false), 2 * _picksGained - 1);
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::playResetAnimations(std::vector<Item*> closed, int count)
{
    _isPuttingBack = false;
    if (closed.empty())
        return endStageWhenOver();
    Item* item = closed.back();
    closed.pop_back();
    item->setTouchable(true);
    playOn(*item, "reset");
    if (--count > 0 && !shuffled(false).empty()) {
        _isPuttingBack = true;
        later(resetTime, [this, closed, count] { playResetAnimations(closed, count); });
        later(2 * resetTime, [item] { playOn(*item, "endSingleReset"); });
    } else {
        later(resetTime, [item] { playOn(*item, "endReset"); });
        endStageWhenOver();
    }
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::openBoard()
{
    for (Item* item : board()) {
        item->setTouchable(true);
        playOn(*item, "reset");
    }
}

// The board decides. It ends as well when the prizes do.
void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::endStageWhenOver()
{
    const bool isSettled = _stagePickAnimationsComplete >= _pickIndex && !_numRemoving && !_isPuttingBack;
    if (isSettled && (!isBoardOpen() || !hasPicksLeft()))
        closeStage();
}

}
