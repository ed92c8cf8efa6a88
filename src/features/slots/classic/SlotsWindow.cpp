#include "slots/classic/SlotsWindow.h"
#include "core/IStatsController.h"
#include "games/GameMessages.h"
#include "resources/resourceTypes/SoundResource.h"
#include "slots/classic/ClassicWinDisplay.h"
#include "slots/classic/PayoutFrame.h"
#include "wiring/Injector.h"

namespace view {

using resources::resourceTypes::SoundBundleResource;
using resources::resourceTypes::SoundResource;
using util::i18n::Translation;

namespace {

constexpr double transitionWithoutAnimation = 1; // seconds

}

void SlotsWindow::registerResources(resources::ResourceBundle& bundle)
{
    for (const std::string& name : spec().symbolTextures())
        bundle.addTextureAtlas(name, "images2/" + name + ".jxr");
    bundle.addTextureAtlas("PayoutFrame", "images2/SlotThemes/" + themeName() + "/Slots_" + themeName() + "_PayoutFrame.jxr");
    bundle.addTextureAtlas("UI", "images2/" + spec().uiTextures() + ".jxr");
    bundle.addTextureAtlas("PhoneUI", "images2/" + spec().phoneUiTextures() + ".jxr");
    for (const auto& symbol : spec().symbols) {
        const std::string& sound = symbol->visibleSound;
        if (sound.find('/', 1) != sound.npos) // a file of its own, which must be there when the symbol lands
            bundle.addResource<SoundResource>(sound, sound, {.priority = net::Priority::Low});
    }
    loadThemeSounds();
}

void SlotsWindow::loadThemeSounds()
{
    if (const std::string sounds = soundBundle(); !sounds.empty()) {
        _themeSounds = _resources->loadResource<SoundBundleResource>(
            "sounds/bundles/" + sounds + ".amf", bind([this](SoundBundleResource& loaded) {
                if (localSoundManager())
                    localSoundManager()->addSoundBundleResource(loaded);
            }));
    }
}

void SlotsWindow::layoutFailed()
{
    _stats->event({"Load", "error", "slotsTheme", std::to_string(spec().id)});
    _hideLoading->dispatch();
    games::sendAway(
        *_showPopup, Translation::get("UI", "BaseService_7"), Translation::get("UI", "BaseService_8"), *_returnToLobby);
    SlotMachineView::layoutFailed();
}

void SlotsWindow::removeFromStage()
{
    SlotMachineView::removeFromStage();
    _themeSounds = {};
}

void SlotsWindow::layoutComplete()
{
    auto* clip = getControl<display::Container>("clip"); // both reel sets use the same container
    setUpReels(getLayoutGroup("window"), {clip, clip});
    if (getControl("shareWithFriendsText", true))
        layout().colorControl("shareWithFriendsText", "PayoutFrame/FontColor", -1, 0xFFFFFF);
}

Ref<WinDisplay> SlotsWindow::makeWinDisplay()
{
    return make<ClassicWinDisplay>(*this);
}

Ref<PayoutFrame> SlotsWindow::makePayoutFrame()
{
    return _injector->make<PayoutFrame>(*this);
}

void SlotsWindow::stopWindow(const Answer& answer, bool quickStop)
{
    stop({answer, quickStop});
}

const SlotMachineView::SeatNames& SlotsWindow::seatNames() const
{
    static constexpr SeatNames names{"socialSpinsPlayerLayoutGroup", "socialPlayerGroup", "socialPlayerName",
        "socialPlayerProfileImage", "socialPlayerBalance", "socialPlayerInvite", "socialWinImageContainer",
        {"", "UI/BigWin", "UI/Win", "UI/Scatter", "UI/Bonus"}};
    return names;
}

// Free spins

void SlotsWindow::playFreeSpinTransitionInAnimation()
{
    const Callback<> complete = bind([this] { freeSpinTransitionInAnimationComplete(); });
    if (!play("freeSpinTransitionIn", spec().freeSpinTransitionInAnimation, complete))
        machineClock().clock().after(transitionWithoutAnimation, complete);
    playMusic("freeSpinsMusic");
}

void SlotsWindow::playFreeSpinTransitionOutAnimation()
{
    const Callback<> complete = bind([this] { freeSpinTransitionOutAnimationComplete(); });
    if (!play("freeSpinTransitionOut", spec().freeSpinTransitionOutAnimation, complete))
        machineClock().clock().after(transitionWithoutAnimation, complete);
}

void SlotsWindow::freeSpinTransitionInAnimationComplete()
{
    reelEngine().setReelSet(FREE_SPINS_REEL_SET);
    useReels(FREE_SPINS_REEL_SET);
    if (hasControl("numLinesNumber"))
        play("showFreeSpinLines", "showFreeSpinLines");
    freeSpinTransitionInCompleteSignal.dispatch();
}

void SlotsWindow::freeSpinTransitionOutAnimationComplete()
{
    reelEngine().setReelSet(NORMAL_REEL_SET);
    useReels(NORMAL_REEL_SET);
    if (hasControl("numLinesNumber"))
        play("hideFreeSpinLines", "hideFreeSpinLines");
    if (localSoundManager())
        localSoundManager()->stopMusic();
    freeSpinTransitionOutCompleteSignal.dispatch();
}

// Bonus games

void SlotsWindow::hideView()
{
    setVisible(false);
    pauseView();
    particleClock().pause();
}

void SlotsWindow::showView()
{
    setVisible(true);
    resumeView();
    particleClock().resume();
}

}
