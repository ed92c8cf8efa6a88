#pragma once
#include "doors/Slots.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureResource.h"
#include "slots/machine/SlotMachineView.h"

namespace model {
class ExperimentModel;
}

namespace view {

// The view of template machines, whose looks come from data. The spec says how the machine plays and the layout what is shown;
// two bundles contain the theme's pictures and sounds.
class SlotsTemplateView : public SlotMachineView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateView"; // the class name in specs

    SlotsTemplateView(const SlotMachineSpec&, bool skipSplash);

    bool soundBundleLoaded() const { return bool(_themeSounds) && _themeSounds->dataBundle(); }
    Signal<> soundBundleLoadedSignal;

    void spin() override;
    void stopWindow(const Answer&, bool quickStop) override; // delayed while the machine's script keeps the reels spinning
    bool keepReelsSpinning() const { return _keepReelsSpinning; }
    display::DisplayObject* reelControl(std::string_view id, bool dontWarn = false) const override;
    const SeatNames& seatNames() const override;

    // Paid spins and free spins have different reels. These functions switch between them with a transition. The signals are
    // dispatched also without an animation.
    void playFreeSpinTransitionInAnimation();
    void playFreeSpinTransitionOutAnimation();
    Signal<> freeSpinTransitionInCompleteSignal, freeSpinTransitionOutCompleteSignal;

    // Transitions before and after a bonus game. The signals are dispatched at once if the layout has no transition.
    void showBonusGameIntro();
    void hideBonusGameIntro();
    void showBonusGameOutro();
    void hideBonusGameOutro();
    Signal<> showBonusGameIntroComplete, showBonusGameOutroComplete;
    void hideView(); // also frees GPU memory for the bonus game
    void showView();
    void dumpTextureResources(); // those that nobody else uses
    void restoreTextureResources();
    bool isSocialBarClosed() const { return getContextValue("socialBarClosed").truth(); }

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

    // Pictures that come from the theme's bundle instead of their own files.
    std::vector<resources::ResourceBundle::Item> _themeItems;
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
    Inject<service::IStatsController> _stats;
};

}
