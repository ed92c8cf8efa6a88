#pragma once
#include "core/ProcessManager.h"
#include "kit/ItemRenderer.h"
#include "resources/ResourceBundle.h"
#include "view/ControlGetters.h"
#include "viewLayout/IView.h"
#include "viewLayout/ViewLayout.h"

namespace model {
class ILayoutDataModel;
}

namespace ui::listItemRenderer {

// The base of the rows of the game's lists. A row is built from a layout of its own each time it comes to the stage, and then
// shows whatever items its list gives it. Nothing of it is seen before its first item is drawn. What it listens to ends when it
// leaves the stage: it begins anew in its hooks.
class BaseListItemRenderer : public kit::ItemRenderer,
                             public viewLayout::IView,
                             public view::ControlGetters<BaseListItemRenderer> {
public:
    BaseListItemRenderer(std::string viewLayoutUrl, std::string viewLayoutId);

    viewLayout::ViewLayout& layout() const override { return *_layout; }
    const Ref<viewLayout::LayoutBundle>& layoutBundle() const override { return _art; }
    display::Container* getLayer(std::string_view) const override { return nullptr; }
    void setContextValues(const Value& values) override { _layout->setContextValues(values); }
    processes::BaseProcessManager& processManager() const override; // that of the view around it
    bool isRow() const override { return true; }

    void setOwner(kit::List*) override;
    void setSelected(bool) override;
    bool hasScrolled() const { return _hasScrolled; } // the list, since a touch last began on the row
    static bool hasParentScrolled(const display::DisplayObject&); // for controls in a row: the tap only ended a scroll

    BaseSignal addedToStageSignal{"BaseListItemRenderer_addedToStage"}, loadedSignal{"BaseListItemRenderer_loaded"},
        removeFromStageSignal{"BaseListItemRenderer_removeFromStage"};

    controls::ZAZImage* getImage(std::string_view id) const;
    void touched(const display::TouchEvent&) override;
    static void describe(Describe<BaseListItemRenderer>&);

protected:
    ~BaseListItemRenderer() override;
    void postConstruct() override;
    void disposing() override;
    void draw() final;

    // What a row has to say, in the order of its life.
    virtual void addedToStage() { }
    virtual void registerResources(resources::ResourceBundle&) { } // that the layout does not name
    virtual void viewLoaded(resources::ResourceBundle&) { } // the controls are there and not yet in their places
    virtual void layoutComplete() { }
    virtual void drawDataChange(const Value& data, resources::ResourceBundle&) { (void)data; } // none: it waits for an item
    virtual void drawSelectionChange(resources::ResourceBundle&) { }
    virtual void onRemoveFromStage() { }
    virtual void makeVisible() { setVisible(true); }

    bool isLoaded() const { return _isLoaded; }

private:
    void awaitStage();
    void enter();
    void load();
    void resourcesLoaded();
    void complete();
    void tellOwner();
    void leave();

    const std::string _viewLayoutUrl;
    const Ref<viewLayout::ViewLayout> _layout;
    const Ref<resources::ResourceBundle> _resourceBundle;
    const Ref<viewLayout::LayoutBundle> _art; // what the layout finds in there
    bool _isLoaded = false, _hasScrolled = false;
    Call _showing;

    Inject<processes::ProcessManager> _processManager;
    Inject<model::ILayoutDataModel> _layouts;
};

}
