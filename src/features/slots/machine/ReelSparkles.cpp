#include "slots/machine/ReelSparkles.h"
#include "animations/AnimationUtil.h"
#include "reels/DropSymbol.h"
#include "slots/machine/SlotMachineView.h"
#include "time/Tween.h"
#include "ui/controls/ZAZFrameClip.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr double showTime = 0.1, hideTime = 0.5; // seconds
constexpr int symbolsNeeded = 3; // to start a feature

}

Cell cellAt(const util::ReelEngine& reels, int reel, int row)
{
    return reels.isGrid() ? Cell{reel % 3, reel / 3} : Cell{reel, row};
}

ReelSparkles::ReelSparkles(SlotMachineView& view)
    : _view(view)
{
}

void ReelSparkles::postConstruct()
{
    listen(*_symbolStopped, &ReelSparkles::onSymbolStopped);
    listen(*_anticipation, &ReelSparkles::onAnticipation);
    listen(*_fakeAnticipation, &ReelSparkles::onFakeAnticipation);
}

// Cells

void ReelSparkles::sparkle(Cell cell, bool isLooping, const char* style)
{
    const util::ReelEngine& reels = _view.reelEngine();
    if (cell.reel < 0 || cell.row < 0 || !_view.layout().hasStyle(style))
        return;
    Ref<display::DisplayObject> light = _lit[cell].get();
    if (!light || !light->stage()) {
        light = _view.instantiateStyle(style, &_view.clip(), /*useCache=*/true, /*autoReturn=*/!isLooping);
        if (!_placeInCell)
            _placeInCell = {light->x(), light->y()};
        if (auto* control = dynamic_cast<kit::Control*>(light.get()))
            control->setSize(reels.symbolWidth / control->scaleX(), reels.symbolHeight / control->scaleY());
        std::erase_if(_lit, [&](const auto& each) { return each.second.get() == light.get(); }); // it was in another cell
        _lit[cell] = light;
    }
    light->setX(cell.reel * (reels.symbolWidth + reels.hGap) + _placeInCell->x);
    light->setY(cell.row * (reels.symbolHeight + reels.vGap) + _placeInCell->y);
    if (auto* clip = dynamic_cast<ui::controls::ZAZFrameClip*>(light.get()))
        clip->setLoop(isLooping);
    else if (isLooping) { // other lights go out by themselves
        ignore(*light, display::EventType::Complete); // of an earlier time, when it was put away before its end
        listenOnce(*light, display::EventType::Complete, [this, style, light = Weak(light)] {
            if (light)
                _view.returnStyleInstance(*light, style);
        });
    }
    AnimationUtil::animate(light.get(), "play");
}

void ReelSparkles::clear()
{
    _lit.clear();
    if (_view.layout().hasStyle("symbolSparkle"))
        _view.returnAllStyleInstances("symbolSparkle");
    if (_column) {
        AnimationUtil::stop(_column.get());
        _column->removeFromParent();
    }
}

void ReelSparkles::onSymbolStopped(util::BaseSymbol& symbol)
{
    const auto* dropped = dynamic_cast<const util::DropSymbol*>(&symbol);
    if (!dropped)
        return;
    if (dropped->showAnticipationSparkle)
        sparkle(cellAt(_view.reelEngine(), dropped->reelIndex, dropped->rowIndex), /*isLooping=*/true);
    if (dropped->anticipating && dropped->reelIndex > 0)
        _view.playSound("reelStopSound");
}

// Anticipation

void ReelSparkles::onAnticipation(bool isShown, int reel, bool won, const util::AnticipationCells& cells)
{
    sounds::MiniSoundManager& sounds = *_view.localSoundManager();
    if (_view.spec().isTemplateSlotsSpec()) // as for wins, see SlotsControls::setWinAmount()
        _view.spec().dynamicMusic ? sounds.fadeOutMusic() : sounds.duckMusic();
    if (!isShown) {
        constexpr const char* ends[] = {"anticipationNegative", "anticipationPositive"};
        for (const char* end : ends) // when the player stops the reels, all of them end almost at once
            sounds.stopSoundBySoundId(end);
        _view.playSound(ends[won]);
        clear();
        sounds.stopSoundBySoundId("anticipationSlowMotion");
        return;
    }
    if (_view.layout().hasStyle("anticipationSparkle")) {
        if (!_column)
            _column = _view.instantiateStyle("anticipationSparkle", nullptr, false);
        _view.window().addChild(_column);
        AnimationUtil::animate(_column.get(), "play", {}, true);
        const util::ReelEngine& reels = _view.reelEngine();
        const Cell place = cellAt(reels, reel, 0);
        const double top = place.row * (reels.symbolHeight + reels.vGap),
                     height = reels.isGrid() ? reels.symbolHeight : _view.window().height();
        _column->setX(place.reel * (reels.symbolWidth + reels.hGap) + (reels.symbolWidth - _column->width()) / 2);
        _column->setY(top + (height - _column->height()) / 2);
        for (const util::AnticipationInfo& cell : cells) {
            if (cell.col < reel)
                sparkle(cellAt(reels, cell.col, cell.row), /*isLooping=*/true);
        }
    }
    if (!_isQuick)
        _view.playSound("anticipationSlowMotion");
}

void ReelSparkles::onFakeAnticipation(int reel, const util::AnticipationCells& freeSpins, const util::AnticipationCells& bonus)
{
    auto isHere = [reel](const util::AnticipationInfo& cell) { return cell.col == reel; };
    const bool hasFreeSpin = std::ranges::any_of(freeSpins, isHere), hasBonus = std::ranges::any_of(bonus, isHere);
    _freeSpins.matches += hasFreeSpin;
    _bonus.matches += hasBonus;
    follow(_bonus, _freeSpins, _view.spec().bonusSymbolReels, reel, hasFreeSpin || hasBonus);
    follow(_freeSpins, _bonus, _view.spec().scatterSymbolReels, reel, hasFreeSpin || hasBonus);
}

// Shows the anticipation as long as enough symbols of the feature can still come.
void ReelSparkles::follow(Feature& feature, const Feature& other, const std::vector<int32_t>& reels, int reel, bool isHit)
{
    if (feature.matches == 0 || reels.empty())
        return;
    if (feature.matches + std::ranges::count_if(reels, [reel](int32_t later) { return later > reel; }) < symbolsNeeded) {
        for (int shown : std::exchange(feature.shownOn, {})) {
            if (!other.shownOn.contains(shown))
                hideReel(shown);
        }
    } else if (isHit) {
        _view.setContextValue("anticipationType", feature.name);
        showReel(reel, feature.name);
        feature.shownOn.insert(reel);
    }
}

display::DisplayObject* ReelSparkles::frame(const char* ground, int reel, const char* control) const
{
    return _view.reelControl(std::string(ground) + "_" + std::to_string(reel) + "_" + control, true);
}

void ReelSparkles::showReel(int reel, const char* animation)
{
    auto* background = frame("reelFrameBG", reel, "anticipationReelBackground");
    for (auto* control : {background, frame("reelFrameFG", reel, "anticipationReelForeground")}) {
        if (!control)
            continue;
        control->setVisible(true);
        control->setAlpha(0);
        _view.machineClock().tweens.addUntracked(Tween::to(*control, showTime, {{"alpha", 1}}));
        if (!AnimationUtil::animate(control, animation, {}, true) && control == background)
            AnimationUtil::animate(control, {}, {}, true); // figures with a single animation for all features
    }
}

void ReelSparkles::hideReel(int reel)
{
    for (auto* control :
        {frame("reelFrameBG", reel, "anticipationReelBackground"), frame("reelFrameFG", reel, "anticipationReelForeground")}) {
        if (!control || !control->visible())
            continue;
        _view.machineClock().tweens.addUntracked(
            Tween::to(*control, hideTime, {{"alpha", 0}}, {.onComplete = bind([control = Weak(control)] {
                if (control) {
                    control->setVisible(false);
                    AnimationUtil::stop(control.get());
                }
            })}));
    }
}

void ReelSparkles::hideAnticipation()
{
    for (int reel = 0; reel < _view.reelEngine().numReels(); ++reel)
        hideReel(reel);
    _bonus.shownOn.clear();
    _freeSpins.shownOn.clear();
}

}
