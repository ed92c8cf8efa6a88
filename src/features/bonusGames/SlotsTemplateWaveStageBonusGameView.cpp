#include "bonusGames/SlotsTemplateWaveStageBonusGameView.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "core/MathUtil.h"
#include "display/Touch.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/VAVIvade.h"

namespace mediator {

using animations::AnimationUtil;
using dataModel::bonus::WaveStageOutcome;

struct SlotsTemplateWaveStageBonusGameMediator::Weapon {
    int type;
    const char *sound, *animation, *unpicked;
    double fireDelay; // seconds
    bool takesMiddle; // hits the middle of a row; otherwise its left end

    static const Weapon& of(int type);
};

namespace {

constexpr size_t mostRows = 5;
constexpr double figureWidth = 460; // at full size
constexpr double deathPace = 0.25, killTime = 1.25, advanceTime = 2, endTime = 3; // seconds

}

const SlotsTemplateWaveStageBonusGameMediator::Weapon& SlotsTemplateWaveStageBonusGameMediator::Weapon::of(int type)
{
    static constexpr Weapon all[]
        = {{1, "bonusPick1", "weapon1", "weapon1mute", 0.8, true}, {3, "bonusPick2", "weapon3", "weapon3mute", 0.8, true},
            {5, "bonusPick3", "weapon5", "weapon5mute", 0.5, false}, {6, "bonusPick4", "weapon6", "weapon6mute", 1, false}};
    return *std::ranges::find(all, type, &Weapon::type);
}

const WaveStageOutcome& SlotsTemplateWaveStageBonusGameMediator::outcome() const
{
    return static_cast<const WaveStageOutcome&>(game().outcome());
}

void SlotsTemplateWaveStageBonusGameMediator::layoutComplete()
{
    _field = getControl<display::Container>("targetItem");
    addEnemyRow(outcome().rounds[0]->entering());
    game().playSound("bonusWave1");
    SlotsTemplateBonusGameMediator::layoutComplete();
}

void SlotsTemplateWaveStageBonusGameMediator::onIntroEnd()
{
    setContextValue("picksRemaining", double(outcome().rounds.size()));
}

void SlotsTemplateWaveStageBonusGameMediator::onStartGame()
{
    view().playAnimation("stage0Intro");
    for (int i = 0; i < getControlGroupLength("pickItem"); ++i) {
        auto* item = getControlFromGroup("pickItem", i);
        item->setTouchable(true);
        listen(*item, display::EventType::Touch, [this, item, i](const display::TouchEvent& event) {
            if (!hasRoundsLeft())
                return;
            hover(event.touch(item, display::TouchPhase::Hover) ? item : nullptr);
            if (!event.touch(item, display::TouchPhase::Ended) || !item->touchable())
                return;
            tap(i);
        });
    }
}

// A round

void SlotsTemplateWaveStageBonusGameMediator::tap(int item)
{
    if (!hasRoundsLeft())
        return;
    if (!_isRoundPlaying)
        return pick(item);
    if (_waitingItem >= 0)
        playOn(*getControlFromGroup("pickItem", _waitingItem), "mouseOut");
    _waitingItem = item;
    playOn(*getControlFromGroup("pickItem", item), "mouseOver");
}

void SlotsTemplateWaveStageBonusGameMediator::pick(int index)
{
    _isRoundPlaying = true;
    const size_t round = _pickIndex++;
    const auto& found = *outcome().rounds[round]->pick;
    const Weapon& weapon = Weapon::of(found.weaponType);
    display::DisplayObject& item = *getControlFromGroup("pickItem", index);
    item.setTouchable(false);
    setContextValue("picksRemaining", double(outcome().rounds.size() - _pickIndex));
    setContextValue("currentStage", 0);

    playOn(item, "reveal");
    item.parent()->addChild(&item);
    game().playSound(weapon.sound);
    view().playAnimation(weapon.animation);
    AnimationUtil::animate(&item, weapon.animation, bind(&SlotsTemplateWaveStageBonusGameMediator::revealed));
    if (found.multiplier > 1) {
        const std::string text = "X" + std::to_string(found.multiplier);
        setContextText("pickAmount", text);
        write(getFromGroup<kit::Label>("pickItemValue", index, true), text);
        playOn(item, "revealMultiplier");
        game().playSound("bonusMultiplier");
    }
    later(weapon.fireDelay, [this, round] { fire(round); });
    view().playAnimation("pickItemRevealStart");
}

void SlotsTemplateWaveStageBonusGameMediator::fire(size_t index)
{
    stopAttack();
    const auto& round = *outcome().rounds[index];
    const Weapon& weapon = Weapon::of(round.pick->weaponType);
    int inRow = 1;
    for (const auto& kill : round.kills) {
        while (!_rows.empty() && _rows.back().empty()) {
            _rows.pop_back();
            inRow = 0;
        }
        if (_rows.empty() || !kill)
            break;
        std::vector<Figure>& row = _rows.back();
        const auto hit = row.begin() + (weapon.takesMiddle ? ptrdiff_t(row.size() - 1) / 2 : 0);
        later(inRow++ * deathPace, [this, figure = *hit, worth = kill->worth()] { this->kill(figure, worth); });
        row.erase(hit);
    }
    while (!_rows.empty() && _rows.back().empty())
        _rows.pop_back();
    setTotal(_total + round.pickAward);
    // The enemies only advance when one of them was hit.
    later(killTime,
        round.kills.empty() ? &SlotsTemplateWaveStageBonusGameMediator::awaitPick
                            : &SlotsTemplateWaveStageBonusGameMediator::advance);
}

void SlotsTemplateWaveStageBonusGameMediator::kill(const Figure& figure, double worth)
{
    constexpr double smallest = 1; // smallest scale at which the amount is readable
    const double scale = figure->scaleY();
    game().playSound("scoreFlash");
    animateLater(figure, 0, "die1", false);
    game().showAmount(worth, *_field, {figure->x() - 25, figure->y() - 400 * scale}, std::max(1.8 * scale, smallest));
    later(1, [figure] { figure->removeFromParent(true); });
}

void SlotsTemplateWaveStageBonusGameMediator::advance()
{
    if (_rows.empty())
        return roundOver();
    stopAttack();
    game().playSound("moveForward1");
    game().playSound("moveForward2");
    for (size_t i = 0; i < _rows.size(); ++i) {
        const Depth depth = depthOf(i + 1);
        const std::vector<double> places = spaceOut(_rows[i].size(), depth.scale, false);
        for (size_t at = 0; at < _rows[i].size(); ++at) {
            const Figure& figure = _rows[i][at];
            animateLater(figure, 0.1, "walk", true);
            const double facing = figure->scaleX() < 0 ? -1 : 1;
            Tween::to(*figure, 1, {{"x", places[at]}, {"y", depth.y}, {"scaleX", facing * depth.scale}, {"scaleY", depth.scale}},
                {.delay = 0.2});
            animateLater(figure, 1.2 + random().uniform() * 1.5, "attack1", true);
        }
    }
    if (_rows.size() < mostRows)
        game().playSound("bonusWave" + std::to_string(_rows.size()));
    later(advanceTime, &SlotsTemplateWaveStageBonusGameMediator::roundOver);
}

void SlotsTemplateWaveStageBonusGameMediator::roundOver()
{
    if (!hasRoundsLeft())
        return;
    addEnemyRow(outcome().rounds[_pickIndex]->entering());
    if (_rows.size() == mostRows)
        later(0.5, [this] { view().playAnimation("warning"); });
    awaitPick();
}

void SlotsTemplateWaveStageBonusGameMediator::awaitPick()
{
    _isRoundPlaying = false;
    if (const int item = std::exchange(_waitingItem, -1); item >= 0)
        pick(item);
}

void SlotsTemplateWaveStageBonusGameMediator::stopAttack()
{
    for (size_t rows = 1; rows < mostRows; ++rows)
        game().stopSound("bonusWave" + std::to_string(rows));
}

void SlotsTemplateWaveStageBonusGameMediator::setTotal(double total)
{
    _total = total;
    if (auto* counter = getControl<ui::controls::OdometerLabel>("totalPickPoints", true))
        counter->setTargetValue(total);
    else if (auto* translated = getLocLabel("totalPickPoints", true))
        translated->setData({total});
    else
        writeIfThere("totalPickPoints", amountText(total));
}

// The end

void SlotsTemplateWaveStageBonusGameMediator::revealed()
{
    view().playAnimation("pickItemRevealEnd");
    if (hasRoundsLeft())
        return;
    constexpr int weapons[] = {1, 3, 5, 6};
    for (int i = 0; i < getControlGroupLength("pickItem"); ++i) {
        auto* item = getControlFromGroup("pickItem", i);
        if (!item->touchable())
            continue;
        item->setTouchable(false);
        item->setAlpha(0.5);
        playOn(*item, Weapon::of(weapons[random().whole(0, 3)]).unpicked);
    }
    later(endTime, &SlotsTemplateWaveStageBonusGameMediator::endGame);
}

void SlotsTemplateWaveStageBonusGameMediator::endGame()
{
    const bool isLost = outcome().result == WaveStageOutcome::OUTCOME_OVERRUN;
    game().play(isLost ? "loseEndOutro" : "victoryEndOutro", bind([this] {
        game().play("gameOverReveal", bind([this] {
            game().playSound("bonusSuccess");
            onShowBonusGameInternalOutro();
        }));
    }));
}

// The rows

// Layouts may place the rows themselves, with the group "targetDepth".
SlotsTemplateWaveStageBonusGameMediator::Depth SlotsTemplateWaveStageBonusGameMediator::depthOf(size_t row) const
{
    static constexpr Depth usual[] = {{230, 0.07}, {260, 0.1}, {325, 0.15}, {380, 0.2}, {520, 0.4}, {620, 0.6}};
    const size_t depth = std::min(row, mostRows);
    if (const auto* mark = getControlFromGroup("targetDepth", int(depth), true))
        return {mark->y(), mark->scaleY()};
    return usual[depth];
}

std::vector<double> SlotsTemplateWaveStageBonusGameMediator::spaceOut(size_t count, double scale, bool isEntering) const
{
    const double width = figureWidth * scale;
    const double start = std::trunc((_field->width() / _field->scaleX() - double(count) * width) / 3.5);
    std::vector<double> places;
    for (size_t i = 0; i < count; ++i)
        places.push_back(std::trunc(start + width + double(i) * width) + (isEntering ? width : 0));
    return places;
}

void SlotsTemplateWaveStageBonusGameMediator::addEnemyRow(int count)
{
    std::vector<int> looks(WaveStageOutcome::mostEnemies);
    std::iota(looks.begin(), looks.end(), 1);
    util::VectorUtil::shuffle(looks, random());
    const Depth depth = depthOf(0);
    const std::vector<double> places = spaceOut(size_t(count), depth.scale, true);
    std::vector<Figure> row;
    for (int i = 0; i < count; ++i) {
        const Figure figure = view().instantiateStyle("Target" + std::to_string(looks[size_t(i)]), nullptr, false, false);
        _field->addChildAt(figure, 0); // behind the other rows
        figure->setScaleX(random().uniform() < 0.5 ? depth.scale : -depth.scale);
        figure->setScaleY(depth.scale);
        figure->setX(places[size_t(i)]);
        figure->setY(depth.y);
        animateLater(figure, 0, "fadein", false);
        animateLater(figure, 1 + random().uniform() * 2, "attack1", true);
        row.push_back(figure);
    }
    _rows.insert(_rows.begin(), std::move(row));
}

void SlotsTemplateWaveStageBonusGameMediator::animateLater(
    const Figure& figure, double seconds, const char* animation, bool loops)
{
    const auto start = [figure = Weak(figure), animation, loops] {
        if (auto* skeleton = dynamic_cast<ui::controls::VAVIvade*>(figure.get()); skeleton && skeleton->play() != "die1")
            skeleton->playAnimation(animation, loops);
    };
    if (seconds > 0)
        later(seconds, start);
    else
        start();
}

}
