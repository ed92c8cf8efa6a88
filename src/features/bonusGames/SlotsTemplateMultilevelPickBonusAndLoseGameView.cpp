#include "bonusGames/SlotsTemplateMultilevelPickBonusAndLoseGameView.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "core/MathUtil.h"

namespace mediator {

using animations::AnimationUtil;

namespace {

constexpr double resetTime = 1; // seconds between items that return to the board

}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::onPickItemClick(Item& item, int index)
{
    setStagePicksRemaining(_stagePicksRemaining - 1);
    item.setTouchable(false);
    setContextValue("currentStage", _stageIndex);
    _types[index] = nextPick().type;
    animate(item, applyHere(nextPick(), index), [this, index] { revealed(index); });
    finishTap();
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::animate(Item& item, const char* animation, std::function<void()> over)
{
    _moving.insert(&item);
    AnimationUtil::animate(&item, animation, bind([this, &item, over = std::move(over)] {
        _moving.erase(&item);
        over();
    }));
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

std::vector<display::DisplayObject*> SlotsTemplateMultilevelPickBonusAndLoseGameMediator::shuffled(bool isOpen) const
{
    std::vector<Item*> items = board();
    std::erase_if(items, [this, isOpen](Item* item) { return item->touchable() != isOpen || _moving.contains(item); });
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
    writeValue(int(std::ranges::find(items, &item) - items.begin()), ""); // it may show the value of an earlier pick
    animate(item, "remove", [this] {
        showNextStageTotal();
        endStageWhenOver();
    });
    playOn(item, "gameOverReveal");
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::addPicks()
{
    if (_picksGained < 1 || _picksGained > 4)
        return;
    ++_numReturning;
    putBack(2 * _picksGained - 1);
}

// Returns items to the board, one after the other.
void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::putBack(int count)
{
    const std::vector<Item*> closed = shuffled(false);
    if (!closed.empty()) {
        Item* item = closed.back();
        item->setTouchable(true);
        playOn(*item, "reset");
        const bool isLast = --count == 0 || closed.size() == 1;
        later(isLast ? resetTime : 2 * resetTime, [item, isLast] {
            if (item->touchable()) // otherwise it has been picked again
                playOn(*item, isLast ? "endReset" : "endSingleReset");
        });
    }
    if (count > 0 && (closed.size() > 1 || !_moving.empty())) {
        later(resetTime, [this, count] { putBack(count); });
        return;
    }
    --_numReturning;
    endStageWhenOver();
}

void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::openBoard()
{
    for (Item* item : board()) {
        item->setTouchable(true);
        playOn(*item, "reset");
    }
}

// A stage ends when the board is empty, or when there are no more prizes.
void SlotsTemplateMultilevelPickBonusAndLoseGameMediator::endStageWhenOver()
{
    const bool isSettled = _stagePickAnimationsComplete >= _pickIndex && _moving.empty() && !_numReturning;
    if (isSettled && (!isBoardOpen() || !hasPicksLeft()))
        closeStage();
}

}
