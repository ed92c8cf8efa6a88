#include "tideStairs/Tiles.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "core/MathUtil.h"
#include "display/Touch.h"
#include "slots/classic/BonusSession.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZFrameClip.h"
#include "ui/controls/ZAZParticleSystem.h"
#include <numeric>

namespace view {

using animations::AnimationUtil;

namespace {

constexpr const char* tiles = "tile";

}

AztecsBonusFlipGameView::AztecsBonusFlipGameView(const SlotsOutcome& outcome)
    : BonusScreen("Aztecs", "slots/Aztecs/aztecsBonusFlipGameLayout.json")
    , outcome(&outcome)
{
    layout().collectTexturesDeferrable = false; // the game can't be played without its pictures
}

void AztecsBonusFlipGameView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string folder = "images2/SlotThemes/Aztecs/";
    const resources::LoadOptions needed{.deferrable = false};
    bundle.addTextureAtlas("PayoutFrame", folder + "Slots_Aztecs_PayoutFrame.jxr", needed);
    bundle.addTextureAtlas("UI", folder + "Slots_Aztecs_UI.jxr", needed);
    bundle.addTextureAtlas("BonusItem", folder + "BonusGame/Slots_Aztecs_BonusItem.jxr", needed);
}

void AztecsBonusFlipGameView::layoutComplete()
{
    constexpr double heavy = 4, quick = 0.025; // points, seconds
    BonusScreen::layoutComplete();
    localSoundManager()->playSoundFromList("stoneEnter", "game");
    for (auto& [shaker, panel] : {std::pair{&_leftPanel, "leftPanelContainer"}, std::pair{&_rightPanel, "rightPanelContainer"}}) {
        if (auto* control = getControl(panel, true)) {
            shaker->intialize(*control, heavy, quick);
            clock().add(*shaker);
        }
    }
    const Callback<> complete = bind([this] { introComplete(); });
    if (!playAnimation("intro", complete))
        later(0, [this] { introComplete(); });
}

void AztecsBonusFlipGameView::introComplete()
{
    flyInTiles();
    for (util::ScreenShaker* shaker : {&_leftPanel, &_rightPanel}) {
        shaker->reset();
        shaker->leaveClocks();
    }
    _introCompleteSignal.dispatch();
    playAnimation("instructionsArrowBounce");
}

void AztecsBonusFlipGameView::flyInTiles()
{
    constexpr double untilNext = 0.05; // seconds
    std::vector<int> order(size_t(getControlGroupLength(tiles)));
    std::iota(order.begin(), order.end(), 0);
    util::VectorUtil::shuffle(order, random());
    for (size_t i = 0; i < order.size(); ++i)
        later(untilNext * double(i), [this, tile = getControlFromGroup(tiles, order[i])] { playAnimation("flyInTile", *tile); });
}

void AztecsBonusFlipGameView::sparkleTile(const display::DisplayObject& target)
{
    auto* overlay = getControl<display::Container>("tileSparkleOverlay", true);
    if (!overlay || !layout().hasStyle("tileSparkle"))
        return;
    const Ref<display::DisplayObject> made = instantiateStyle("tileSparkle", overlay, /*useCache=*/false, /*autoReturn=*/false);
    auto* clip = dynamic_cast<ui::controls::ZAZFrameClip*>(made.get());
    if (!clip)
        return;
    const Rect box = target.bounds(overlay);
    clip->setWidth(box.width);
    clip->setHeight(box.height);
    clip->setX(box.x);
    clip->setY(box.y);
    overlay->addChild(made);
    listenOnce(*clip, display::EventType::Complete, [clip] {
        clip->stop();
        clip->removeFromParent(true);
    });
    clip->setCurrentFrame(0);
    clip->play();
}

void AztecsBonusFlipGameView::playOutro()
{
    const Callback<> complete = bind([this] { _outroCompleteSignal.dispatch(); });
    if (!playAnimation("outro", complete))
        complete();
}

}

namespace mediator {

using dataModel::bonus::PickBonusGameOutcome;
using dataModel::bonus::PickGamePrize;
using display::EventType;

namespace {

constexpr const char* tiles = "tile";

std::string startingSmall(std::string name)
{
    name[0] = lowerCase(name[0]);
    return name;
}

}

// One tile of each losing animal comes after the winner's last tile, so that no other animal is completed.
TileDeal::TileDeal(int winner, Random& random)
{
    std::vector<const Match*> back;
    for (int rank = 0; const Match& match : validMatches) {
        const bool wins = rank++ == winner;
        tiles.insert(tiles.end(), size_t(wins ? match.tiles : match.tiles - 1), &match);
        if (!wins)
            back.push_back(&match);
    }
    util::VectorUtil::shuffle(tiles, random);
    util::VectorUtil::shuffle(back, random);
    for (size_t i = 0; i < tiles.size(); ++i) {
        if (tiles[i] == &validMatches[winner])
            last = i;
    }
    tiles.insert(tiles.end(), back.begin(), back.end());
}

void AztecsBonusFlipGameMediator::onAddedToStage()
{
    constexpr size_t stage = 1; // stage 0 is the wheel
    if (findPickFault(view().outcome.get(), stage))
        return log(Level::ERROR, "The tiles have no prize");
    const auto& game = static_cast<const PickBonusGameOutcome&>(*view().outcome->bonusResult);
    _bet = isSet(game.bet) ? std::trunc(game.bet) : 0;
    _prizes = game.stages[stage]->choices;
    std::erase(_prizes, nullptr);
    std::ranges::stable_sort(_prizes, std::greater{}, [](const auto& prize) { return prize->amount(); });
    const PickGamePrize& pick = *game.stages[stage]->picks[0];
    const int winner = util::VectorUtil::indexOf(_prizes, &pick,
        [](const auto& prize, const PickGamePrize* won) { return prize->amount() == won->amount() && prize->type == won->type; });
    if (winner < 0 || winner >= int(std::size(TileDeal::validMatches)))
        return log(Level::ERROR, "The tiles don't show the prize that was won");
    _winningMatchIndex = size_t(winner);
    _deal.emplace(winner, random());
}

void AztecsBonusFlipGameMediator::registerListeners()
{
    listen(view()._introCompleteSignal, [this] {
        if (_deal)
            _allowPicks = true;
        else
            view().playOutro();
    });
    listen(view()._outroCompleteSignal, [this] {
        _endTransition->dispatch();
        view().removeFromParent(true);
    });
}

void AztecsBonusFlipGameMediator::layoutComplete()
{
    for (int i = 0; !*_isSoftware && i < getControlGroupLength("mistEmitter"); ++i) {
        if (auto* mist = getFromGroup<ui::controls::ZAZParticleSystem>("mistEmitter", i))
            mist->start();
    }
    for (size_t rank = 0; rank < std::min(_prizes.size(), std::size(TileDeal::validMatches)); ++rank) {
        const std::string label = startingSmall(TileDeal::validMatches[rank].animal) + "Amount";
        if (auto* text = getControl<ui::controls::LocLabel>(label, true))
            text->setData({std::trunc(_prizes[rank]->amount() * _bet)});
    }
    for (int i = 0; i < getControlGroupLength(tiles); ++i) {
        auto* tile = getControlFromGroup(tiles, i);
        tile->setTouchable(true);
        listen(*tile, EventType::Touch, &AztecsBonusFlipGameMediator::onTouch);
    }
}

// Turning

void AztecsBonusFlipGameMediator::onTouch(const display::TouchEvent& event)
{
    auto* tile = event.currentTarget();
    if (event.isTap() && _allowPicks && !_turned.contains(tile))
        flip(*tile);
}

void AztecsBonusFlipGameMediator::flip(display::DisplayObject& tile)
{
    constexpr double seconds = 0.5;
    _allowPicks = false;
    _turned[&tile] = _deal->tiles[_currentPick];
    view().localSoundManager()->playSoundFromList("stoneFlip", "game");
    const double width = tile.scaleX();
    localProcessManager().tweens.addUntracked(Tween::to(tile, seconds, {{"scaleX", 0}},
        {.ease = ease::quintIn, .onComplete = bind([this, &tile, width](Animation&) { show(tile, width); })}));
}

void AztecsBonusFlipGameMediator::show(display::DisplayObject& tile, double width)
{
    constexpr double seconds = 0.075;
    const std::string animal = _turned[&tile]->animal;
    if (auto* image = dynamic_cast<ui::controls::ZAZImage*>(&tile))
        image->setTexture(layout().getTexture("BonusItem/" + animal));
    const int lit = _pickCounts[animal]++;
    if (auto* marker = getControlFromGroup(startingSmall(animal) + "Highlight", lit, true)) {
        marker->setAlpha(1);
        view().sparkleTile(*marker);
    }
    view().localSoundManager()->playSoundFromList("stoneMatch" + std::to_string(lit + 1), "game"); // a higher note for each
    localProcessManager().tweens.addUntracked(Tween::fromTo(tile, seconds, {{"scaleX", 0}}, {{"scaleX", width}},
        {.ease = ease::quintIn, .onComplete = bind([this, &tile](Animation&) { flipped(tile); })}));
}

void AztecsBonusFlipGameMediator::flipped(const display::DisplayObject& tile)
{
    view().sparkleTile(tile);
    if (_currentPick++ == _deal->last)
        end();
    else
        _allowPicks = true;
}

void AztecsBonusFlipGameMediator::end()
{
    constexpr double untilOutro = 1.5, dim = 0.25;
    for (size_t rank = 0; const auto& match : TileDeal::validMatches) {
        if (rank++ == _winningMatchIndex)
            continue;
        const std::string row = startingSmall(match.animal);
        setShownIfThere(row + "Amount", true);
        if (auto* prize = getControl(row, true))
            prize->setAlpha(dim);
    }
    view().localSoundManager()->playSoundFromList("stonesWon", "game");
    for (const auto& [tile, match] : _turned) {
        if (match == &TileDeal::validMatches[_winningMatchIndex])
            view().sparkleTile(*tile);
    }
    later(untilOutro, [this] { view().playOutro(); });
}

}
