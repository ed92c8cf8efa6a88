#include "slots/template/SlotsTemplateView.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "core/DeviceProfile.h"
#include "core/IStatsController.h"
#include "core/LayoutUtil.h"
#include "kit/Label.h"
#include "machines/SlotsBetResponse.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include "slots/machine/SlotsControls.h"
#include "wiring/Injector.h"
#include <charconv>

namespace view {

using resources::resourceTypes::BaseResource;
using resources::resourceTypes::BaseTextureResource;
using resources::resourceTypes::DataBundleResource;
using resources::resourceTypes::SoundBundleResource;
using ui::controls::LayoutGroup;
using namespace dataModel::scriptEngine;

namespace {

constexpr double heldStopRetry = 2, transitionWithoutAnimation = 1; // seconds
constexpr const char* reelSetPrefixes[] = {"regular_reels_", "freeSpin_reels_"};

// "2.31.4" is 203104. Parts that aren't whole numbers count as 0.
int32_t versionNumber(std::string_view version)
{
    int32_t parts[3] = {};
    for (int32_t& part : parts) {
        const std::string_view text = version.substr(0, version.find('.'));
        int32_t number = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error == std::errc() && end == text.data() + text.size())
            part = number;
        version.remove_prefix(std::min(text.size() + 1, version.size()));
    }
    return parts[0] * 100000 + parts[1] * 100 + parts[2];
}

// Two experiments, each with a pair of machines that doesn't show the other players.
bool hidesSocialBar(int32_t machine, const model::ExperimentModel& experiments)
{
    const bool isFirstPair = machine == 1025 || machine == 1325, isSecondPair = machine == 1027 || machine == 1327;
    return (isFirstPair && experiments.has(enums::ActiveExperiments::SOCIAL_BAR_MM))
        || (isSecondPair && experiments.has(enums::ActiveExperiments::SOCIAL_BAR_HH));
}

}

SlotsTemplateView::SlotsTemplateView(const SlotMachineSpec& spec, bool skipSplash)
    : SlotMachineView(spec, spec.mainLayout(), skipSplash)
{
}

void SlotsTemplateView::postConstruct()
{
    const std::string store = *_appStoreVersion == *_appVersion ? "" : " (" + *_appStoreVersion + ")";
    const bool isAlone = hidesSocialBar(_spec->id, *_experiments);
    const std::pair<const char*, Value> values[] = {{"newCollectionsTray", true}, {"controlsName", "phoneControls"},
        {"clientVersion", versionNumber(*_appVersion + store)}, {"hiddenSocialBar", isAlone}, {"socialBarClosed", isAlone}};
    for (const auto& [name, value] : values)
        _viewContext.set(name, value);
    SlotMachineView::postConstruct();
}

// Files

void SlotsTemplateView::registerResources(resources::ResourceBundle& bundle)
{
    if (localSoundManager())
        localSoundManager()->silenced = true;
    const std::string folder = "SlotThemes/" + themeName() + "/";
    for (const std::string& name : _spec->symbolTextures())
        bundle.addTextureAtlas(name, "images2/" + name + ".jxr");
    bundle.addTextureAtlas("Reels", "images2/" + folder + "Slots_" + themeName() + "_Reels.jxr");
    if (const std::string name = _spec->uiTextures(); !name.empty())
        bundle.addTextureAtlas("UI", "images2/" + name + ".jxr");

    // Pictures in the theme's folder come with the theme's bundle.
    for (const auto& item : bundle.resourceBundleItems()) {
        if (item.urls.url0.find(folder) != std::string::npos)
            _themeItems.push_back(item);
    }
    for (const auto& item : _themeItems)
        bundle.removeResource(item.name);

    std::string device(util::LayoutUtil::layout);
    std::erase(device, '/');
    const std::string url = "bundles/" + themeName() + "_" + (device.empty() ? "web" : device) + "_no_sound.amf";
    bundle.addResource<DataBundleResource>(themeName() + "AssetBundle", url, {.deferrable = false}, bind([this](BaseResource&) {
        _stats->event({"Load", "theme_asset_bundle_loaded", themeName()});
        loadSoundBundle();
    }),
        bind([this](BaseResource&) {
            _stats->event({"Load", "theme_asset_bundle_failed", themeName()});
        }));
}

// In the background: the machine doesn't wait for its sounds.
void SlotsTemplateView::loadSoundBundle()
{
    _themeSounds = _resources->loadResource<SoundBundleResource>(
        "sounds/bundles/" + themeName() + ".amf", bind([this](SoundBundleResource& sounds) {
            if (localSoundManager()) {
                localSoundManager()->addSoundBundleResource(sounds);
                localSoundManager()->silenced = false;
            }
            soundBundleLoadedSignal.dispatch();
        }));
}

void SlotsTemplateView::filesLoaded()
{
    if (auto* pictures = resourceBundle().getResource<DataBundleResource>(themeName() + "AssetBundle")) {
        for (const auto& item : std::exchange(_themeItems, {}))
            resourceBundle().insertResourceItem(
                item.name, _resources->addResourceFromDataBundle(*pictures, item.urls, *item.type));
    }
    BaseView::filesLoaded();
}

// Reels

display::DisplayObject* SlotsTemplateView::reelControl(std::string_view id, bool dontWarn) const
{
    return getControl(reelSetPrefixes[activeReelSetIndex()] + std::string(id), dontWarn);
}

const SlotMachineView::SeatNames& SlotsTemplateView::seatNames() const
{
    static constexpr SeatNames names{"socialBarPlayers", "socialBarPlayer", "socialBarPlayerName", "socialBarPlayerProfileImage",
        "socialBarPlayerBalance", "socialBarPlayerInvite", "socialBarWinImageContainer",
        {"", "UI2/Win", "UI2/BigWin", "UI2/Scatter", "UI2/Bonus"}};
    return names;
}

void SlotsTemplateView::layoutComplete()
{
    std::vector<display::Container*> clips;
    for (const char* prefix : reelSetPrefixes)
        clips.push_back(getControl<display::Container>(std::string(prefix) + "clip"));
    setUpReels(getLayoutGroup("regular_reels_window"), std::move(clips));
    setUpScript();
    placeBesideReels();
    controls().styleLineCount("freeSpin_reels_numLinesNumber", "UI2");
}

// The position of the reels depends on the screen. On screens that are nearly square the win is shown right below them.
void SlotsTemplateView::placeBesideReels()
{
    const LayoutGroup& reels = window();
    const Point top{reels.x(), reels.y()};
    auto *banner = getControl("progressiveJackpotBannerContainer", true), *side = getControl("mainControlsRight", true);
    if (banner && side) {
        const double y = banner->fromStage(reels.toStage(top)).y, x = banner->fromStage(side->toStage({side->x(), side->y()})).x;
        banner->setX(x);
        banner->setY(y);
    }
    const util::DeviceProfile* device = util::DeviceProfile::current;
    if (!device || device->layoutVariants != util::DEVICE_PROFILE_IPAD.layoutVariants)
        return;
    constexpr double gap = 20;
    const Point bottom = reels.toStage({top.x, top.y + reels.height()});
    for (const char* id : {"winAmountContainer", "freeSpinWinAmountContainer"}) {
        if (auto* amount = getControl(id, true))
            amount->setY(amount->fromStage(bottom).y - gap);
    }
}

void SlotsTemplateView::setUpScript()
{
    _script = layout().getDataModel<ScriptEngine>("scriptEngine");
    if (!_script)
        return;
    _injector->fill(*_script);
    learnScriptActions(*_script);
    reelEngine().setScriptEngine(_script.get());
    listen(*_answered, [this](const Answer& answer) {
        _script->runRules(SERule::RESPONSE_RECEIVED, answer.reelSetName, answer.window);
        setContextValue("blackCatMultiplier", answer.multiplier);
        setContextValue("totalWinAmount", answer.payout);
    });
}

void SlotsTemplateView::learnScriptActions(ScriptEngine& script)
{
    script.registerActionFunction<SEPlayAnimationAction>(
        [this](const SEPlayAnimationAction& action, const Spot&) { playAnimation(action.animation); });
    script.registerActionFunction<SEKeepReelsSpinningAction>(
        [this](const SEKeepReelsSpinningAction&, const Spot&) { _keepReelsSpinning = true; });
    script.registerActionFunction<SELetReelsStopAction>(
        [this](const SELetReelsStopAction&, const Spot&) { _keepReelsSpinning = false; });
}

void SlotsTemplateView::spin()
{
    _heldStop.cancel();
    _keepReelsSpinning = false;
    SlotMachineView::spin();
    playSound("spinStartSound");
}

void SlotsTemplateView::stopWindow(const Answer& answer, bool quickStop)
{
    _heldStop.cancel();
    if (_keepReelsSpinning) {
        _heldStop = spinClock().clock().after(
            heldStopRetry, bind([this, answer = Ref(&answer), quickStop] { stopWindow(*answer, quickStop); }));
        return;
    }
    _lastStop = &answer;
    stop({answer, quickStop, activeReelSetIndex() == NORMAL_REEL_SET});
}

// Free spins

void SlotsTemplateView::switchReels(ReelSet set, const std::string& animation, Callback<> complete)
{
    if (animation.empty() || !play("freeSpinTransition", animation, complete))
        machineClock().clock().after(transitionWithoutAnimation, complete);
    reelEngine().setReelSet(set);
    useReels(set);
    reelEngine().setSymbolSetIndex(set, true);
    if (_lastStop)
        reelEngine().setReels(_lastStop->window);
}

void SlotsTemplateView::playFreeSpinTransitionInAnimation()
{
    switchReels(FREE_SPINS_REEL_SET, _spec->freeSpinTransitionInAnimation, bind([this] {
        controls().showFreeSpinPrompt();
        if (hasControl("freeSpin_reels_numLinesContainer"))
            play("showFreeSpinLines", "showFreeSpinLines");
        freeSpinTransitionInCompleteSignal.dispatch();
    }));
}

void SlotsTemplateView::playFreeSpinTransitionOutAnimation()
{
    switchReels(NORMAL_REEL_SET, _spec->freeSpinTransitionOutAnimation, bind([this] {
        if (hasControl("freeSpin_reels_numLinesContainer"))
            play("hideFreeSpinLines", "hideFreeSpinLines");
        if (_spec->dynamicMusic)
            localSoundManager()->playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
        else
            localSoundManager()->stopMusic();
        freeSpinTransitionOutCompleteSignal.dispatch();
    }));
}

// Bonus games

void SlotsTemplateView::playStyle(
    Ref<display::DisplayObject>& instance, const char* style, const char* animation, Signal<>& complete)
{
    if (!instance && layout().hasStyle(style))
        instance = instantiateStyle(style, this, false);
    if (!instance)
        return complete.dispatch();
    instance->setVisible(true);
    animations::AnimationUtil::animate(instance.get(), animation, bind([&complete] { complete.dispatch(); }));
}

void SlotsTemplateView::showBonusGameIntro()
{
    playStyle(_bonusGameIntro, "bonusGameIntro", "transitionIn", showBonusGameIntroComplete);
}

void SlotsTemplateView::showBonusGameOutro()
{
    playStyle(_bonusGameOutro, "bonusGameOutro", "transitionOut", showBonusGameOutroComplete);
}

void SlotsTemplateView::hideBonusGameIntro()
{
    if (_bonusGameIntro)
        _bonusGameIntro->setVisible(false);
}

void SlotsTemplateView::hideBonusGameOutro()
{
    if (_bonusGameOutro)
        _bonusGameOutro->setVisible(false);
}

// Pictures from the theme's bundle that only this view uses, except those of the payout frame and of bonus games.
std::vector<BaseTextureResource*> SlotsTemplateView::ownPictures()
{
    std::vector<BaseTextureResource*> pictures;
    for (const auto& [name, resource] : resourceBundle().getResources()) {
        auto* picture = dynamic_cast<BaseTextureResource*>(resource.get());
        if (!picture || !picture->fromBundle() || picture->referenceCount() > 1)
            continue;
        const std::string& url = picture->urls()[0];
        if (url.find("PayoutFrame") == std::string::npos && url.find("BonusGame") == std::string::npos)
            pictures.push_back(picture);
    }
    return pictures;
}

void SlotsTemplateView::dumpTextureResources()
{
    for (BaseTextureResource* picture : ownPictures())
        picture->dump();
}

void SlotsTemplateView::restoreTextureResources()
{
    for (BaseTextureResource* picture : ownPictures()) {
        if (!picture->isLoaded())
            picture->loadFromBundle();
    }
}

void SlotsTemplateView::hideView()
{
    dumpTextureResources();
    setShown("regular", false);
    pauseView();
}

void SlotsTemplateView::showView()
{
    restoreTextureResources();
    setShown("regular", true);
    resumeView();
}

void SlotsTemplateView::removeFromStage()
{
    SlotMachineView::removeFromStage();
    _script = nullptr;
    _themeSounds = {};
}

}
