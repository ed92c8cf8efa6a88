#include "slots/machine/SlotMachineView.h"
#include "base/Log.h"
#include "machines/SlotsBetResponse.h"
#include "records/IGameSpecs.h"
#include "reels/SymbolStreakPlayer.h"
#include "slots/machine/ReelSparkles.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/VAVIvade.h"
#include "wiring/Injector.h"

namespace view {

namespace {

// Hides the symbols outside the window.
void cutAtEdges(display::Container& reels)
{
    reels.setClipRect(Rect{0, 0, reels.width(), reels.height()});
}

}

SlotMachineView::SlotMachineView(const SlotMachineSpec& spec, std::string layout, bool skipSplash)
    : BaseView(std::move(layout))
    , skipSplashScreen(skipSplash)
    , _spec(&spec)
    , _loadStartTime(now())
{
    _showActivity = false;
    _addIndividualSounds = false;
    trackProgress = trackLoaderProgress = true;
    _viewContext = spec.plainFields();
    _viewContext.set("theme", spec.theme());
    setContextText("spinButtonText", "{UI.slots_spin}");
}

SlotMachineView::~SlotMachineView() = default;

void SlotMachineView::postConstruct()
{
    const std::pair<const char*, int32_t> thresholds[]
        = {{"bigWinThreshold", _spec->bigWinThreshold}, {"bigWinFreeSpinThreshold", _spec->bigWinFreeSpinThreshold},
            {"bigWinBonusGameThreshold", _spec->bigWinBonusGameThreshold}};
    for (const auto& [name, threshold] : thresholds)
        _viewContext.set(name, SlotMachineSpec::scaledThreshold(threshold, *_specs));
    BaseView::postConstruct();
}

double SlotMachineView::secondsSinceLoadStart() const
{
    return now() - _loadStartTime;
}

void SlotMachineView::addedToStage()
{
    _machineClock = _processes->createMiniProcessManager("SlotsWindow");
    _particleClock = _processes->createMiniProcessManager("SlotsWindow_Particles");
    _spinClock = _processes->createMiniProcessManager("SlotsWindow_SpinLocal");
}

void SlotMachineView::removeFromStage()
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
    _machineClock = _particleClock = _spinClock = nullptr;
}

// Reels

void SlotMachineView::setUpReels(ui::controls::LayoutGroup* window, std::vector<display::Container*> clips)
{
    _window = window;
    _clips = std::move(clips);
    _reelEngine = layout().getDataModel<util::ReelEngine>("reelEngine");
    if (!_window || !_clips.front() || !_reelEngine) {
        log(Level::ERROR, "Window not set, Reels will not be initialized correctly");
        throw DataError("A machine's layout has no reels");
    }
    for (display::Container*& clip : _clips) {
        if (!clip)
            clip = _clips.front();
        cutAtEdges(*clip);
        for (int drum = 0; _reelEngine->isGrid() && drum < clip->numChildren(); ++drum)
            cutAtEdges(dynamic_cast<display::Container&>(*clip->childAt(drum)));
    }
    _injector->fill(*_reelEngine);
    _reelEngine->initialize({*this, _clips, _window->height()});
    _reelEngine->setSpec(*_spec);
    _streakPlayer = layout().getDataModel<dataModel::SymbolStreakPlayer>("symbolStreakPlayer");
    if (_streakPlayer) {
        _injector->fill(*_streakPlayer);
        _streakPlayer->start(
            *_reelEngine, *_spec, [this](const std::string& sound) { localSoundManager()->play(sound, "game"); });
    }
    later(0, [this] { _machineClock->clock().add(*_reelEngine); });

    _sparkles = makeSparkles();
    _wins = makeWinDisplay();
    _controls = makeControls();
    useReels(NORMAL_REEL_SET);
}

Ref<WinDisplay> SlotMachineView::makeWinDisplay()
{
    return make<WinDisplay>(*this);
}

Ref<SlotsControls> SlotMachineView::makeControls()
{
    return _injector->make<SlotsControls>(*this);
}

Ref<ReelSparkles> SlotMachineView::makeSparkles()
{
    return _injector->make<ReelSparkles>(*this);
}

void SlotMachineView::useReels(ReelSet set)
{
    _activeReelSetIndex = set;
    if (auto* window = dynamic_cast<ui::controls::LayoutGroup*>(reelControl("window")))
        _window = window;
    _reelEngine->setWindowHeight(_window->height());
    _wins->useReels();
}

display::DisplayObject* SlotMachineView::reelControl(std::string_view id, bool dontWarn) const
{
    return getControl(id, dontWarn);
}

void SlotMachineView::endSpinEffects()
{
    _spinClock->tweens.completeAll(Animation::Fire);
    _spinClock->purge();
}

void SlotMachineView::spin()
{
    endSpinEffects();
    _sparkles->forgetMatches();
    _wins->kill(WinDisplay::Silently);
    _reelEngine->spin();
}

void SlotMachineView::hideReels()
{
    _reelEngine->hideReels();
    _wins->kill();
}

void SlotMachineView::stop(const util::ReelStop& result)
{
    if (result.isQuick)
        endSpinEffects();
    _sparkles->reelsStop(result.isQuick);
    _reelEngine->stop(result);
}

void SlotMachineView::pauseView()
{
    _machineClock->pause();
    _reelEngine->pause();
}

void SlotMachineView::resumeView()
{
    _machineClock->resume();
    _reelEngine->resume();
}

// Animations and sounds

bool SlotMachineView::play(const char* id, std::string_view animation, Callback<> complete)
{
    Ref<Animation> running = layout().animation.playAnimation(animation, animations::Targets(*this), complete, layout());
    if (running)
        _machineClock->tweens.add(id, running);
    return bool(running);
}

void SlotMachineView::playReelStopSound(int reel) const
{
    const std::string own = "reelStopSound" + std::to_string(reel + 1);
    playSound(localSoundManager()->lists().soundList.has(own) ? own : "reelStopSound");
}

void SlotMachineView::playSound(std::string_view id) const
{
    if (localSoundManager())
        localSoundManager()->playSoundFromList(id, "game");
}

}
