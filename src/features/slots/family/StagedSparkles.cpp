#include "slots/family/StagedSparkles.h"
#include "animations/AnimationUtil.h"
#include "slots/machine/SlotMachineView.h"

namespace view {

StagedSparkles::StagedSparkles(SlotMachineView& view, const Stage& freeSpins, const Stage& bonus)
    : ReelSparkles(view)
    , _freeSpinLights{freeSpins}
    , _bonusLights{bonus}
{
}

void StagedSparkles::onAnticipation(bool isShown, int, bool, const util::AnticipationCells&)
{
    constexpr const char* sound = "anticipationSlowMotion";
    if (!_view.localSoundManager())
        return;
    _view.localSoundManager()->stopSoundBySoundId(sound);
    if (isShown && !_isQuick)
        _view.playSound(sound);
}

void StagedSparkles::onFakeAnticipation(int reel, const util::AnticipationCells& freeSpins, const util::AnticipationCells& bonus)
{
    follow(_freeSpinLights, reel, freeSpins);
    follow(_bonusLights, reel, bonus);
}

void StagedSparkles::follow(Lights& lights, int reel, const util::AnticipationCells& cells)
{
    if (!lights.style || !_view.layout().hasStyle(lights.style) || cells.empty())
        return;
    const auto here = std::ranges::find(cells, reel, &util::AnticipationInfo::col);
    if (here != cells.end() && lights.isDue(reel, lights.count, int(cells.size()))) {
        const util::ReelEngine& reels = _view.reelEngine();
        const Ref<display::DisplayObject> light = _view.instantiateStyle(
            lights.style, _view.getControl<display::Container>("anticipation"), /*useCache=*/false, /*autoReturn=*/false);
        light->setX(reel * (reels.symbolWidth + reels.hGap) + (reels.symbolWidth - light->width()) / 2);
        light->setY((_view.window().height() - light->height()) / 2);
        lights.shown.push_back(light);
        ++lights.count;
        if (lights.sounds)
            _view.playSound(lights.sounds + std::to_string(lights.count));
        animations::AnimationUtil::animate(light.get());
        lit(*light, *here);
    }
    if (!lights.isLost(reel, lights.count))
        return;
    clear(lights);
    lost(lights);
}

void StagedSparkles::clear(Lights& lights)
{
    lights.count = 0;
    for (const auto& light : std::exchange(lights.shown, {}))
        takeAway(light);
    unlit();
}

void StagedSparkles::takeAway(const Ref<display::DisplayObject>& light)
{
    animations::AnimationUtil::animate(light.get(), "close", bind([light] { light->removeFromParent(true); }));
}

void StagedSparkles::clear()
{
    if (!_view.removed()) {
        clear(_freeSpinLights);
        clear(_bonusLights);
    }
    if (_view.localSoundManager())
        _view.localSoundManager()->stopSoundBySoundId("anticipationSlowMotion");
    ReelSparkles::clear();
}

}
