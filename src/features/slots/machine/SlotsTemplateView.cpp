#include "slots/machine/SlotsTemplateView.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "core/DeviceProfile.h"
#include "core/IStatsController.h"
#include "core/LayoutUtil.h"
#include "kit/Label.h"
#include "machines/SlotsBetResponse.h"
#include "reels/SymbolStreakPlayer.h"
#include "slots/machine/ReelSparkles.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/VAVIvade.h"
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

// Symbols on their way are not seen beside the reels.
void cutAtEdges(display::Container& reels)
{
    reels.setClipRect(Rect{0, 0, reels.width(), reels.height()});
}

// 2.31.4 is 203104. A part that is no whole number counts 0.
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

}

SlotsTemplateView::SlotsTemplateView(const SlotMachineSpec& spec, bool skipSplash)
    : BaseView(spec.mainLayout())
    , skipSplashScreen(skipSplash)
    , _spec(&spec)
    , _loadStartTime(now())
{
    _showActivity = false;
    _addIndividualSounds = false;
    trackProgress = trackLoaderProgress = true;
    _viewContext = spec.plainFields();
    _viewContext.set("theme", spec.theme());
    _viewContext.set("newCollectionsTray", true);
    _viewContext.set("controlsName", "phoneControls");
    const std::string store = *_appStoreVersion == *_appVersion ? "" : " (" + *_appStoreVersion + ")";
    _viewContext.set("clientVersion", versionNumber(*_appVersion + store));
}

SlotsTemplateView::~SlotsTemplateView() = default;

double SlotsTemplateView::secondsSinceLoadStart() const
{
    return now() - _loadStartTime;
}

void SlotsTemplateView::addedToStage()
{
    _machineClock = _processes->createMiniProcessManager("SlotsWindow");
    _particleClock = _processes->createMiniProcessManager("SlotsWindow_Particles");
    _spinClock = _processes->createMiniProcessManager("SlotsWindow_SpinLocal");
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

    // Whatever lies in the theme's folder comes with its bundle.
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
        if (_stats)
            _stats->event({"Load", "theme_asset_bundle_loaded", themeName()});
        loadSoundBundle();
    }),
        bind([this](BaseResource&) {
            if (_stats)
                _stats->event({"Load", "theme_asset_bundle_failed", themeName()});
        }));
}

// The player need not wait for these.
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
    return getControl(reelSetPrefixes[_activeReelSetIndex] + std::string(id), dontWarn);
}

void SlotsTemplateView::layoutComplete()
{
    _window = getLayoutGroup("regular_reels_window");
    for (const char* prefix : reelSetPrefixes)
        _clips.push_back(getControl<display::Container>(std::string(prefix) + "clip"));
    _reelEngine = layout().getDataModel<util::ReelEngine>("reelEngine");
    if (!_window || !_clips.front() || !_reelEngine) {
        log(Level::ERROR, "Window not set, Reels will not be initialized correctly");
        return layoutFailed();
    }
    if (!_clips.back())
        _clips.back() = _clips.front();
    for (display::Container* clip : _clips) {
        cutAtEdges(*clip);
        for (int drum = 0; _reelEngine->isGrid() && drum < clip->numChildren(); ++drum)
            cutAtEdges(dynamic_cast<display::Container&>(*clip->childAt(drum)));
    }
    setUpReels();
    _sparkles = _injector->make<ReelSparkles>(*this);
    _wins = make<WinDisplay>(*this);
    _controls = _injector->make<SlotsControls>(*this);
    setUpForReels(NORMAL_REEL_SET);
    placeBesideReels();
}

// Where the reels stand depends on the screen. On one that is nearly square what is won shows right below them.
void SlotsTemplateView::placeBesideReels()
{
    const Point top{_window->x(), _window->y()};
    auto *banner = getControl("progressiveJackpotBannerContainer", true), *side = getControl("mainControlsRight", true);
    if (banner && side) {
        const double y = banner->fromStage(_window->toStage(top)).y,
                     x = banner->fromStage(side->toStage({side->x(), side->y()})).x;
        banner->setX(x);
        banner->setY(y);
    }
    const util::DeviceProfile* device = util::DeviceProfile::current;
    if (!device || device->layoutVariants != util::DEVICE_PROFILE_IPAD.layoutVariants)
        return;
    constexpr double gap = 20;
    const Point bottom = _window->toStage({top.x, top.y + _window->height()});
    for (const char* id : {"winAmountContainer", "freeSpinWinAmountContainer"}) {
        if (auto* amount = getControl(id, true))
            amount->setY(amount->fromStage(bottom).y - gap);
    }
}

void SlotsTemplateView::setUpReels()
{
    _injector->fill(*_reelEngine);
    _reelEngine->initialize({*this, _clips, _window->height()});
    _reelEngine->setSpec(*_spec);
    _script = layout().getDataModel<ScriptEngine>("scriptEngine");
    if (_script) {
        _injector->fill(*_script);
        learnScriptActions(*_script);
        _reelEngine->setScriptEngine(_script.get());
        listen(*_answered, [this](const Answer& answer) {
            _script->runRules(SERule::RESPONSE_RECEIVED, answer.reelSetName, answer.window);
            setContextValue("blackCatMultiplier", answer.multiplier);
            setContextValue("totalWinAmount", answer.payout);
        });
    }
    _streakPlayer = layout().getDataModel<dataModel::SymbolStreakPlayer>("symbolStreakPlayer");
    if (_streakPlayer) {
        _injector->fill(*_streakPlayer);
        _streakPlayer->start(
            *_reelEngine, *_spec, [this](const std::string& sound) { localSoundManager()->play(sound, "game"); });
    }
    later(0, [this] { _machineClock->clock().add(*_reelEngine); });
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

void SlotsTemplateView::setUpForReels(ReelSet set)
{
    _activeReelSetIndex = set;
    if (auto* window = dynamic_cast<LayoutGroup*>(reelControl("window")))
        _window = window;
    _wins->useReels();
}

void SlotsTemplateView::spin()
{
    _heldStop.cancel();
    _keepReelsSpinning = false;
    _spinClock->tweens.completeAll(Animation::Fire);
    _spinClock->purge();
    _sparkles->forgetMatches();
    _wins->kill(WinDisplay::Silently);
    _reelEngine->spin();
    playSound("spinStartSound");
}

void SlotsTemplateView::stopWindow(const Answer& answer, bool quickStop)
{
    _heldStop.cancel();
    if (_keepReelsSpinning) {
        _heldStop = _spinClock->clock().after(
            heldStopRetry, bind([this, answer = Ref(&answer), quickStop] { stopWindow(*answer, quickStop); }));
        return;
    }
    _lastStop = &answer;
    if (quickStop) {
        _spinClock->tweens.completeAll(Animation::Fire);
        _spinClock->purge();
    }
    _reelEngine->stop({answer, quickStop, _activeReelSetIndex == NORMAL_REEL_SET});
}

// Free spins

void SlotsTemplateView::switchReels(ReelSet set, const std::string& animation, Callback<> complete)
{
    if (animation.empty() || !play("freeSpinTransition", animation, complete))
        _machineClock->clock().after(transitionWithoutAnimation, complete);
    _reelEngine->setReelSet(set);
    setUpForReels(set);
    _reelEngine->setSymbolSetIndex(set, true);
    if (_lastStop)
        _reelEngine->setReels(_lastStop->window);
}

void SlotsTemplateView::playFreeSpinTransitionInAnimation()
{
    if (auto* lines = getLabel("numLinesNumber", true))
        lines->setText(std::to_string(_spec->paylines().size()));
    switchReels(FREE_SPINS_REEL_SET, _spec->freeSpinTransitionInAnimation, bind([this] {
        _controls->showFreeSpinPrompt();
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

// That came with the theme's bundle and are shown by nobody else. The frame for wins and games within the machine have theirs.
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

void SlotsTemplateView::hideView()
{
    for (BaseTextureResource* picture : ownPictures())
        picture->dump();
    if (auto* regular = getControl("regular"))
        regular->setVisible(false);
    _machineClock->pause();
    _reelEngine->pause();
}

void SlotsTemplateView::showView()
{
    for (BaseTextureResource* picture : ownPictures()) {
        if (!picture->isLoaded())
            picture->loadFromBundle();
    }
    if (auto* regular = getControl("regular"))
        regular->setVisible(true);
    _machineClock->resume();
    _reelEngine->resume();
}

// Help for its parts

bool SlotsTemplateView::play(const char* id, std::string_view animation, Callback<> complete)
{
    Ref<Animation> running = layout().animation.playAnimation(animation, animations::Targets(*this), complete, layout());
    if (running)
        _machineClock->tweens.add(id, running);
    return bool(running);
}

void SlotsTemplateView::playSound(std::string_view id) const
{
    if (localSoundManager())
        localSoundManager()->playSoundFromList(id, "game");
}

void SlotsTemplateView::removeFromStage()
{
    for (auto* clock : {&_spinClock, &_machineClock}) {
        if (*clock)
            (*clock)->tweens.completeAll();
    }
    for (Scoped* part :
        std::initializer_list<Scoped*>{_controls.get(), _wins.get(), _sparkles.get(), _streakPlayer.get(), _reelEngine.get()}) {
        if (part)
            part->dispose();
    }
    ui::controls::VAVIvade::clearCache();
    _script = nullptr;
    _machineClock = _particleClock = _spinClock = nullptr;
    _themeSounds = {};
}

}
