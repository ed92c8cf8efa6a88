#pragma once
#include "core/ProcessManager.h"
#include "doors/ActivityIndicatorSignal.h"
#include "sounds/SoundManager.h"
#include "view/ControlGetters.h"
#include "view/LayerOperations.h"
#include "viewLayout/LayoutHost.h"

namespace model {
class ExperimentModel;
class PlayerModel;
class ProgressTrackerModel;
}
namespace service {
class IStatsController;
}

namespace view {

class SharedContext;

// Base class of all screens, dialogs, panels and overlays. A view is named after its layout and becomes visible when all its
// controls are in place. It can't be used again after it has left the stage; create a new one then.
class BaseView : public viewLayout::LayoutHost<ui::controls::LayoutGroup>,
                 public ControlGetters<BaseView>,
                 public LayerOperations {
public:
    // viewLayoutParent: container for the controls, if not the view itself.
    explicit BaseView(std::string viewLayoutUrl, display::Container* viewLayoutParent = nullptr);

    processes::BaseProcessManager& processManager() const override;
    const std::string& viewProcessManagerName() const; // both exist only while the view is on the stage
    const Ref<sounds::MiniSoundManager>& localSoundManager() const { return _sounds; }
    bool isLoaded() const { return phase() == Complete; } // and visible
    bool removed() const { return phase() == Away; } // not on the stage

    BaseSignal addedToStageSignal{"BaseView_onViewAddedToStage"}, loadedSignal{"BaseView_onViewLoaded"},
        layoutCompleteSignal{"BaseView_onViewLayoutComplete"}, removeFromStageSignal{"BaseView_onViewRemoveFromStage"};

    // Whether the view's loading steps and its loaded bytes move the loading bar.
    bool trackProgress = false, trackLoaderProgress = false;
    void takeProgressStep();

    // Values that the layout uses. Before the view is on the stage, setContextValues() with "layout" chooses another layout.
    Value setContextValue(std::string_view name, const Value& value, bool alwaysTell = false);
    // For texts from players, servers or translations, which must not be evaluated as expressions.
    void setContextText(std::string_view name, const std::string& text) { layout().context.setUnread(name, text); }
    void setContextValues(const Value&) override;
    Value getContextValue(std::string_view name) const { return layout().getContextValue(name); }
    Value getContextValues() const { return layout().getVariables(); }
    Value incrementContextValue(std::string_view name, double amount = 1);

    // Containers in the view. Layouts can place their controls in them.
    display::Container& addLayer(std::string_view id);
    display::Container* getLayer(std::string_view id) const override;

    // Plays one of the layout's "animations", on controls of this view or on other targets. Null if the name is unknown.
    Ref<Animation> playAnimation(std::string_view name, const animations::Vars& = {});
    Ref<Animation> playAnimation(std::string_view name, const animations::Targets&, const animations::Vars& = {});

    void playMusic(std::string_view id);
    void playLoopSound(std::string_view id, double volume = 0.7);
    void setVolumeOnSound(std::string_view sound, double volume); // for all running sounds with that name, like fadeoutSound()
    void fadeoutSound(std::string_view sound, double seconds); // they go on in silence

    // Calls back each time a touch on the control ends, wherever the finger is then. Null is left out.
    static void whenTouched(display::DisplayObject* control, Callback<> touched);
    // For what has just come under the finger. Until players have seen it, their taps are meant for what lay there before.
    void ignoreTaps(display::DisplayObject* control);

    // Creates instances of the layout's styles. With useCache, instances that were returned are used again. With autoReturn, an
    // instance is returned after its "complete" event or when it leaves the stage.
    Ref<display::DisplayObject> instantiateStyle(
        const std::string& name, display::Container* parent = nullptr, bool useCache = true, bool autoReturn = true);
    // always creates a new one that isn't returned; parent "this" is the view
    void instantiateStyleAsChild(const std::string& name, const std::string& parent);
    void returnStyleInstance(display::DisplayObject&, std::string name = {});
    void returnAllStyleInstances(const std::string& name);

    static BaseView* getViewForControl(display::DisplayObject*);
    // Finds children by name, or by the part of their name after a "_". Direct children are searched before deeper ones; index
    // chooses among several matches.
    static display::DisplayObject* findChildByNameR(std::string_view name, display::Container& parent, int index = 0);
    display::DisplayObject* getChildByNameR(std::string_view name) { return findChildByNameR(name, *this); }
    void fadeOutAndDisposeChild(const std::string& name, double seconds);

    FrameClock& clock() override { return _processes ? _processes->clock() : LayoutGroup::clock(); }
    static void describe(Describe<BaseView>&);

protected:
    ~BaseView() override;
    void postConstruct() override;
    void disposing() override;

    void enterStage() override;
    void loadLayout() override;
    void layoutRead() override;
    void filesLoaded() override;
    void controlsAdded() override;
    void finishLayout() override;
    void layoutFailed() override { removeFromParent(true); }
    void leaveStage() override;
    void leavingStage() override { removeFromStageSignal.dispatch(); }
    virtual void onDispose() { }

    // Skins a button with pictures of the atlas or else of the view's bundle. See BaseViewUtil.h.
    void initializeButton2(
        kit::Button&, const std::string& name, const display::TextureAtlas* = nullptr, bool hasDisableState = true);

    Value _viewContext = Value::map(); // initial values for the layout
    bool _showActivity = true, _addIndividualSounds = true;
    bool _waitsForPictures = false; // keeps the view hidden until all pictures have loaded or failed, or 10 seconds have passed

private:
    struct Pool {
        std::vector<Ref<display::DisplayObject>> free, used;
    };

    void showActivity(bool);
    bool isMissingPictures() const;
    display::Container* layerFor(std::string_view id, const std::string& purpose) const override;
    void takeBack(const std::string& style, display::DisplayObject&);

    Ref<processes::MiniProcessManager> _processes;
    Ref<sounds::MiniSoundManager> _sounds;
    std::map<std::string, Pool> _pools; // by style
    const double _madeAt;
    bool _isActivityShown = false;

    Inject<processes::ProcessManager> _processManager;
    Inject<SharedContext> _shared;
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;
    InjectOptional<model::ExperimentModel> _experiments;
    InjectOptional<model::PlayerModel> _player;
    InjectOptional<model::ProgressTrackerModel> _progress;
    Inject<sounds::ISoundManager> _soundManager;
    Inject<service::IStatsController> _stats;
};

}
