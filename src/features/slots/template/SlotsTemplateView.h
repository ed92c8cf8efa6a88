#pragma once
#include "doors/Slots.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureResource.h"
#include "slots/machine/SlotMachineView.h"

namespace model {
class ExperimentModel;
}

namespace view {

// Any slot machine whose looks come from data: its spec says how it plays, its layout what is seen, and two bundles bring the
// theme's pictures and sounds.
class SlotsTemplateView : public SlotMachineView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateView"; // in specs

    SlotsTemplateView(const SlotMachineSpec&, bool skipSplash);

    bool soundBundleLoaded() const { return bool(_themeSounds) && _themeSounds->dataBundle(); }
    Signal<> soundBundleLoadedSignal;

    void spin() override;
    void stopWindow(const Answer&, bool quickStop) override; // later, while the machine's script holds them
    bool keepReelsSpinning() const { return _keepReelsSpinning; }
    display::DisplayObject* reelControl(std::string_view id, bool dontWarn = false) const override;
    const SeatNames& seatNames() const override;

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

private:
    void postConstruct() override;
    void registerResources(resources::ResourceBundle&) override;
    void filesLoaded() override;
    void layoutComplete() override;
    void removeFromStage() override;

    void loadSoundBundle();
    void setUpScript();
    void placeBesideReels();
    void learnScriptActions(dataModel::scriptEngine::ScriptEngine&);
    void switchReels(ReelSet, const std::string& animation, Callback<> complete);
    std::vector<resources::resourceTypes::BaseTextureResource*> ownPictures();
    void playStyle(Ref<display::DisplayObject>& instance, const char* style, const char* animation, Signal<>& complete);

    std::vector<resources::ResourceBundle::Item> _themeItems; // pictures that the theme's bundle brings
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;

    Ref<dataModel::scriptEngine::ScriptEngine> _script;
    bool _keepReelsSpinning = false;
    Ref<const Answer> _lastStop;
    Call _heldStop;
    Ref<display::DisplayObject> _bonusGameIntro, _bonusGameOutro;

    Inject<model::ExperimentModel> _experiments;
    Inject<resources::ResourceManager> _resources;
    Inject<std::string> _appVersion{"appVersion"}, _appStoreVersion{"appStoreVersion"};
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    InjectOptional<service::IStatsController> _stats;
};

}
