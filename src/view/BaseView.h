#pragma once
#include "core/ProcessManager.h"
#include "doors/ActivityIndicatorSignal.h"
#include "sounds/SoundManager.h"
#include "view/ControlGetters.h"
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

// The base of every screen, dialog, panel and overlay. A view is named by its layout, and shows itself when all its controls are
// in their places. It is built once: after it has left the stage, its owner makes a new one.
class BaseView : public viewLayout::LayoutHost<ui::controls::LayoutGroup>, public ControlGetters<BaseView> {
public:
    // The controls may go into another container than the view itself.
    explicit BaseView(std::string viewLayoutUrl, display::Container* viewLayoutParent = nullptr);

    processes::BaseProcessManager& processManager() const override;
    const Ref<sounds::MiniSoundManager>& localSoundManager() const { return _sounds; }
    bool isLoaded() const { return phase() == Complete; } // and shows
    bool removed() const { return phase() == Away; } // not on the stage

    BaseSignal addedToStageSignal{"BaseView_onViewAddedToStage"}, loadedSignal{"BaseView_onViewLoaded"},
        layoutCompleteSignal{"BaseView_onViewLayoutComplete"}, removeFromStageSignal{"BaseView_onViewRemoveFromStage"};

    // Whether each of its steps counts for the loading bar, and the bytes too.
    bool trackProgress = false, trackLoaderProgress = false;
    void takeProgressStep();

    // The values that the layout reads. Before the view comes to the stage, one for "layout" chooses another layout.
    Value setContextValue(std::string_view name, const Value& value, bool alwaysTell = false);
    // A text of players, servers or translations, which may begin like an expression.
    void setContextText(std::string_view name, const std::string& text) { layout().context.setUnread(name, text); }
    void setContextValues(const Value&) override;
    Value getContextValue(std::string_view name) const { return layout().getContextValue(name); }
    Value incrementContextValue(std::string_view name, double amount = 1);

    // Containers in the view, into which the layout sorts its controls.
    display::Container& addLayer(std::string_view id);
    display::Container* getLayer(std::string_view id) const override;
    // None, with a warning, when there is no such layer.
    Ref<display::DisplayObject> layerAddChild(std::string_view id, Ref<display::DisplayObject> child);
    Ref<display::DisplayObject> layerRemoveChild(std::string_view id, display::DisplayObject& child, bool dispose = false);
    display::DisplayObject* layerGetChildByName(std::string_view id, std::string_view name) const;

    // Of the layout's "animations": on controls of the view, or on others. None for an unknown name.
    Ref<Animation> playAnimation(std::string_view name, const animations::Vars& = {});
    Ref<Animation> playAnimation(std::string_view name, const animations::Targets&, const animations::Vars& = {});

    void playMusic(std::string_view id);
    void playLoopSound(std::string_view id, double volume = 0.7);
    void setVolume(std::string_view sound, double volume); // of all its sounds with that name

    // Instances of the layout's styles, used again when they have come back: by themselves after their "complete" event or when
    // they leave the stage.
    Ref<display::DisplayObject> instantiateStyle(
        const std::string& name, display::Container* parent = nullptr, bool useCache = true, bool autoReturn = true);
    void instantiateStyleAsChild(const std::string& name, const std::string& parent); // a new one, for good; "this": in the view
    void returnStyleInstance(display::DisplayObject&, std::string name = {});
    void returnAllStyleInstances(const std::string& name);

    static BaseView* getViewForControl(display::DisplayObject*);
    // By a name, or one that ends in "_" and that name: level by level, the index-th of all that match.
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

    Value _viewContext = Value::map(); // for the layout, from its beginning
    bool _showActivity = true, _addIndividualSounds = true;
    bool _waitsForPictures = false; // stays hidden until all have come, or never will

private:
    struct Pool {
        std::vector<Ref<display::DisplayObject>> free, used;
    };

    void showActivity(bool);
    bool isMissingPictures() const;
    display::Container* layerFor(std::string_view id, std::string_view what) const;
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
    InjectOptional<sounds::ISoundManager> _soundManager;
    InjectOptional<service::IStatsController> _stats;
};

}
