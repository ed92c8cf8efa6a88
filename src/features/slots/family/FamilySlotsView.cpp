#include "slots/family/FamilySlotsView.h"
#include "animations/AnimationUtil.h"
#include "slots/family/FamilyPayoutFrame.h"
#include "slots/family/FamilyWinDisplay.h"
#include "wiring/Injector.h"

namespace view {

FamilySlotsView::FamilySlotsView(const SlotMachineSpec& machine, std::string layout, bool skipSplash, Traits traits)
    : SlotsWindow(machine, std::move(layout), skipSplash)
    , _traits(std::move(traits))
{
}

void FamilySlotsView::registerResources(resources::ResourceBundle& bundle)
{
    for (const char* name : _traits.atlases)
        bundle.addTextureAtlas(name, "images2/SlotThemes/" + themeName() + "/Slots_" + themeName() + "_" + name + ".jxr");
    loadThemeSounds();
}

void FamilySlotsView::layoutComplete()
{
    SlotsWindow::layoutComplete();
    if (auto* lights = _traits.cutsLights ? getControl<display::Container>("anticipation") : nullptr)
        lights->setClipRect(Rect{0, 0, lights->width(), lights->height()});
    for (const char* scenery : {"sparkleBackgroundAnimations", "butterflyBackgroundAnimations"})
        play(scenery, scenery);
    controls().showHotdog();
}

Ref<WinDisplay> FamilySlotsView::makeWinDisplay()
{
    return make<FamilyWinDisplay>(*this);
}

Ref<SlotsControls> FamilySlotsView::makeControls()
{
    return _injector->make<FamilyControls>(*this);
}

Ref<ReelSparkles> FamilySlotsView::makeSparkles()
{
    return _injector->make<StagedSparkles>(*this, _traits.freeSpinLights, _traits.bonusLights);
}

Ref<PayoutFrame> FamilySlotsView::makePayoutFrame()
{
    return _injector->make<FamilyPayoutFrame>(*this);
}

// Spins

void FamilySlotsView::spin()
{
    SlotsWindow::spin();
    controls().stopBangupSound();
    playSpinSound();
    controls().countSpin();
}

void FamilySlotsView::playSpinSound()
{
    controls().stopSpinSound();
    if (!localSoundManager())
        return;
    if (_traits.hasSpinTune && (controls().isShown(SlotsControls::FreeSpins) || localSoundManager()->isMusicMute()))
        return;
    controls().spinSound = startSpinSound();
}

sounds::BaseSoundManager::Name FamilySlotsView::startSpinSound()
{
    const std::string sound = "reelSpin" + std::to_string(_spinSoundCount);
    _spinSoundCount = (_spinSoundCount + 1) % _traits.spinSounds;
    return localSoundManager()->playSoundFromList(sound, "game");
}

void FamilySlotsView::playTheme(const std::string& music)
{
    if (!localSoundManager())
        return;
    const sounds::dataModel::SoundLists& lists = localSoundManager()->lists();
    if (lists.musicList.find(music))
        return playMusic(music);
    if (const auto* sound = lists.soundList.find(music); sound && *sound)
        localSoundManager()->playMusic((*sound)->url, (*sound)->volume, (*sound)->fadeOutTime, true, music);
}

Ref<display::DisplayObject> FamilySlotsView::splat(const display::DisplayObject& target)
{
    constexpr const char* style = "symbolSplat";
    if (!layout().hasStyle(style) || !target.parent())
        return nullptr;
    Ref<display::DisplayObject> clip = instantiateStyle(style, target.parent());
    clip->setX(target.x());
    clip->setY(target.y());
    animations::AnimationUtil::animate(clip.get());
    return clip;
}

// Free spins

void FamilySlotsView::playFreeSpinTransitionInAnimation()
{
    controls().stopBangupSound();
    const Callback<> complete = bind([this] { freeSpinTransitionInAnimationComplete(); });
    if (!play("freeSpinTransitionIn", "freespinIntro", complete))
        machineClock().clock().after(0, complete);
    controls().beginSeries();
    controls().show(SlotsControls::FreeSpins);
    playFreeSpinSounds();
}

void FamilySlotsView::playFreeSpinSounds()
{
    playSound("fsTransition");
    playTheme("FSMusic");
}

void FamilySlotsView::playFreeSpinTransitionOutAnimation()
{
    controls().stopBangupSound();
    localSoundManager()->stopMusic();
    playSound("fsOut");
    const Callback<> complete = bind([this] { freeSpinTransitionOutAnimationComplete(); });
    if (!play("freeSpinTransitionOut", "freespinOutro", complete))
        machineClock().clock().after(0, complete);
    controls().show(SlotsControls::Main);
}

}
