#pragma once
#include "core/ProcessManager.h"
#include "doors/ActivityIndicatorSignal.h"
#include "resources/ResourceBundle.h"
#include "sounds/SoundManager.h"
#include "view/ControlGetters.h"
#include "viewLayout/IView.h"
#include "viewLayout/LayoutGroup.h"
#include "viewLayout/ViewLayout.h"

namespace model {
class ExperimentModel;
class ILayoutDataModel;
class ProgressTrackerModel;
}
namespace service {
class IStatsController;
}

namespace view {

class SharedContext;

// The base of every screen, dialog, panel and overlay. A view is named by its layout. When it comes to the stage it reads that,
// loads what the layout needs, builds and places the controls, and only then shows itself. It is built once: after it has left
// the stage, its owner makes a new one.
class BaseView : public ui::controls::LayoutGroup, public viewLayout::IView, public ControlGetters<BaseView> {
public:
    // The controls may go into another container than the view itself.
    explicit BaseView(std::string viewLayoutUrl, display::Container* viewLayoutParent = nullptr);

    const std::string& viewLayoutUrl() const { return _viewLayoutUrl; }
    viewLayout::ViewLayout& layout() const override { return *_layout; }
    const Ref<viewLayout::LayoutBundle>& layoutBundle() const override { return _art; }
    processes::BaseProcessManager& processManager() const override;
    bool isLoaded() const { return _isLoaded; } // and shows
    bool removed() const { return _removed; } // not on the stage

    BaseSignal addedToStageSignal{"BaseView_onViewAddedToStage"}, loadedSignal{"BaseView_onViewLoaded"},
        layoutCompleteSignal{"BaseView_onViewLayoutComplete"}, removeFromStageSignal{"BaseView_onViewRemoveFromStage"};

    // Whether each of its steps counts for the loading bar, and the bytes too.
    bool trackProgress = false, trackLoaderProgress = false;
    void takeProgressStep();

    // The values that the layout reads. Before the view comes to the stage, one for "layout" chooses another layout.
    Value setContextValue(std::string_view name, const Value& value, bool alwaysTell = false);
    // A text of players, servers or translations, which may begin like an expression.
    void setContextText(std::string_view name, const std::string& text) { _layout->context.setUnread(name, text); }
    void setContextValues(const Value&) override;
    Value getContextValue(std::string_view name) const { return _layout->getContextValue(name); }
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

    // Instances of the layout's styles, used again when they have come back: by themselves after their "complete" event or when
    // they leave the stage.
    Ref<display::DisplayObject> instantiateStyle(
        const std::string& name, display::Container* parent = nullptr, bool useCache = true, bool autoReturn = true);
    void returnStyleInstance(display::DisplayObject&, std::string name = {});
    void returnAllStyleInstances(const std::string& name);

    static BaseView* getViewForControl(display::DisplayObject*);
    // By a name, or one that ends in "_" and that name: level by level, the index-th of all that match.
    static display::DisplayObject* findChildByNameR(std::string_view name, display::Container& parent, int index = 0);
    display::DisplayObject* getChildByNameR(std::string_view name) { return findChildByNameR(name, *this); }

    FrameClock& clock() override { return _processes ? _processes->clock() : LayoutGroup::clock(); }

protected:
    ~BaseView() override;
    void postConstruct() override;
    void disposing() override;

    // What a view has to say, in the order of its life.
    virtual void addedToStage() { } // its layout is not read yet: time for layers
    virtual void registerResources(resources::ResourceBundle&) { } // that the layout does not name
    virtual void processLoadedResources(resources::ResourceBundle&) { }
    virtual void viewLoaded(resources::ResourceBundle&) { } // the controls are there and not yet in their places
    virtual void layoutComplete() { } // and now they are
    virtual void onViewLoadFailed() { }
    virtual void removeFromStage() { } // its mediator may have closed the layout already
    virtual void onDispose() { }

    Value _viewContext = Value::map(); // for the layout, from its beginning
    bool _showActivity = true, _addIndividualSounds = true;

private:
    struct Pool {
        std::vector<Ref<display::DisplayObject>> free, used;
    };

    void enter();
    template <class F> void build(F step);
    void giveUp(const std::string& why);
    void load();
    void resourcesLoaded();
    void controlsAdded();
    void complete();
    void leave();
    void showActivity(bool);
    display::Container* layerFor(std::string_view id, std::string_view what) const;
    void takeBack(const std::string& style, display::DisplayObject&);

    std::string _viewLayoutUrl;
    const Ref<viewLayout::ViewLayout> _layout;
    const Ref<resources::ResourceBundle> _resourceBundle;
    const Ref<viewLayout::LayoutBundle> _art; // what the layout finds in there
    Ref<processes::MiniProcessManager> _processes;
    Ref<sounds::MiniSoundManager> _sounds;
    std::map<std::string, Pool> _pools; // by style
    const double _madeAt;
    bool _removed = true, _isLoaded = false, _isActivityShown = false;

    Inject<processes::ProcessManager> _processManager;
    Inject<model::ILayoutDataModel> _layouts;
    Inject<SharedContext> _shared;
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;
    InjectOptional<model::ExperimentModel> _experiments;
    InjectOptional<model::ProgressTrackerModel> _progress;
    InjectOptional<sounds::ISoundManager> _soundManager;
    InjectOptional<service::IStatsController> _stats;
};

}
