#pragma once
#include "doors/Slots.h"
#include "machines/SlotMachineSpec.h"
#include "reels/ReelEngine.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureResource.h"
#include "view/BaseView.h"

class Injector;
namespace dataModel {
class SymbolStreakPlayer;
}

namespace view {

class ReelSparkles;
class SlotsControls;
class WinDisplay;

// Any slot machine whose looks come from data: its spec says how it plays, its layout what is seen, and two bundles bring the
// theme's pictures and sounds.
class SlotsTemplateView : public BaseView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateView"; // in specs
    enum ReelSet { NORMAL_REEL_SET, FREE_SPINS_REEL_SET };
    using Answer = data::betable::SlotsBetResponse;
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;

    SlotsTemplateView(const SlotMachineSpec&, bool skipSplash);
    ~SlotsTemplateView() override;

    const SlotMachineSpec& spec() const { return *_spec; }
    const std::string& themeName() const { return _spec->theme(); }
    const bool skipSplashScreen;
    double secondsSinceLoadStart() const;
    bool soundBundleLoaded() const { return bool(_themeSounds) && _themeSounds->dataBundle(); }
    Signal<> soundBundleLoadedSignal;

    // What is seen, each with its own part of the view. They are there from layoutComplete() on.
    util::ReelEngine& reelEngine() const { return *_reelEngine; }
    SlotsControls& controls() const { return *_controls; }
    WinDisplay& wins() const { return *_wins; }
    ReelSparkles& sparkles() const { return *_sparkles; }

    // The reels.
    void spin();
    void stopWindow(const Answer&, bool quickStop); // later, while the machine's script holds them
    bool keepReelsSpinning() const { return _keepReelsSpinning; }
    int activeReelSetIndex() const { return _activeReelSetIndex; }
    display::Container& clip() const { return *_clips[size_t(_activeReelSetIndex)]; } // the symbols of the set that turns
    ui::controls::LayoutGroup& window() const { return *_window; }
    display::DisplayObject* reelControl(std::string_view id, bool dontWarn = false) const; // of the set that turns

    // Between day and night: paid spins turn one set, free spins the other. The signals tell the end, however it comes.
    void playFreeSpinTransitionInAnimation();
    void playFreeSpinTransitionOutAnimation();
    Signal<> freeSpinTransitionInCompleteSignal, freeSpinTransitionOutCompleteSignal;

    // Around a bonus game. The signals come at once when the layout has nothing to show.
    void showBonusGameIntro();
    void hideBonusGameIntro();
    void showBonusGameOutro();
    void hideBonusGameOutro();
    Signal<> showBonusGameIntroComplete, showBonusGameOutroComplete;
    void hideView(); // the GPU has its room for the game
    void showView();

    // The clock of all that moves in the machine, which stands still while the view is hidden.
    processes::MiniProcessManager& machineClock() const { return *_machineClock; }
    // One of the layout's animations under an id, of which there is one at a time. False when there is none: then complete is not
    // called.
    bool play(const char* id, std::string_view animation, Callback<> complete = {});
    void playSound(std::string_view id) const;

private:
    void addedToStage() override;
    void registerResources(resources::ResourceBundle&) override;
    void filesLoaded() override;
    void layoutComplete() override;
    void removeFromStage() override;

    void loadSoundBundle();
    void setUpReels();
    void setUpForReels(ReelSet);
    void placeBesideReels();
    void learnScriptActions(dataModel::scriptEngine::ScriptEngine&);
    void switchReels(ReelSet, const std::string& animation, Callback<> complete);
    std::vector<resources::resourceTypes::BaseTextureResource*> ownPictures();
    void playStyle(Ref<display::DisplayObject>& instance, const char* style, const char* animation, Signal<>& complete);

    const Ref<const SlotMachineSpec> _spec;
    double _loadStartTime = 0;
    std::vector<resources::ResourceBundle::Item> _themeItems; // pictures that the theme's bundle brings
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;

    Ref<processes::MiniProcessManager> _machineClock, _particleClock, _spinClock;
    Ref<util::ReelEngine> _reelEngine;
    Ref<dataModel::scriptEngine::ScriptEngine> _script;
    Ref<dataModel::SymbolStreakPlayer> _streakPlayer;
    std::vector<display::Container*> _clips; // by reel set
    ui::controls::LayoutGroup* _window = nullptr;
    int _activeReelSetIndex = NORMAL_REEL_SET;
    bool _keepReelsSpinning = false;
    Ref<const Answer> _lastStop;
    Call _heldStop;

    Ref<SlotsControls> _controls;
    Ref<WinDisplay> _wins;
    Ref<ReelSparkles> _sparkles;
    Ref<display::DisplayObject> _bonusGameIntro, _bonusGameOutro;

    Inject<Injector> _injector;
    Inject<processes::ProcessManager> _processes;
    Inject<resources::ResourceManager> _resources;
    Inject<std::string> _appVersion{"appVersion"}, _appStoreVersion{"appStoreVersion"};
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    InjectOptional<service::IStatsController> _stats;
};

}
