#pragma once
#include "kit/ItemRenderer.h"
#include "resources/ResourceBundle.h"
#include "viewLayout/IView.h"
#include "viewLayout/LayoutGroup.h"
#include "viewLayout/ViewLayout.h"

namespace model {
class ILayoutDataModel;
}

namespace viewLayout {

// A control that a layout fills: a view, or a row of a list. When it is added to the stage, it reads the layout, loads the files,
// and creates and places the controls. When it leaves the stage, all controls and listeners are removed.
template <class Control> class LayoutHost : public Control, public IView {
public:
    const std::string& viewLayoutUrl() const { return _viewLayoutUrl; }
    ViewLayout& layout() const override { return *_layout; }
    const Ref<LayoutBundle>& layoutBundle() const override { return _art; }
    resources::ResourceBundle& resourceBundle() const { return *_resourceBundle; }
    void setContextValues(const Value& values) override { _layout->setContextValues(values); }

protected:
    // viewLayoutParent: container for the controls, if not the host itself.
    LayoutHost(std::string viewLayoutUrl, std::string viewLayoutId, display::Container* viewLayoutParent = nullptr);
    ~LayoutHost() override;
    void disposing() override;

    // For derived classes, called in this order.
    virtual void addedToStage() { } // the layout isn't read yet; layers can be added here
    virtual void registerResources(resources::ResourceBundle&) { } // for files that the layout doesn't name
    void addTextureAtlasReferences(const std::vector<std::string>& textureIds) const; // adds the atlases of these pictures
    virtual void viewLoaded(resources::ResourceBundle&) { } // the controls exist, but aren't placed yet
    virtual void layoutComplete() { } // the controls are placed
    virtual void removeFromStage() { } // the mediator may already have disposed of the layout

    // The steps of loading, for the base classes of views and rows. Each step may remove the host from the stage.
    void awaitStage();
    virtual void enterStage();
    virtual void loadLayout();
    virtual void layoutRead() { } // before any file is loaded
    virtual void filesLoaded();
    virtual void controlsAdded();
    virtual void finishLayout();
    virtual void layoutFailed() = 0; // the layout can't be shown; the host stays hidden
    virtual void leaveStage();
    virtual void leavingStage() { } // the controls still exist

    enum Phase { Away, Loading, Built, Complete };
    Phase phase() const { return _phase; }

    std::string _viewLayoutUrl;

private:
    template <class F> void attempt(F step);
    void giveUp(const std::string& why);

    const Ref<ViewLayout> _layout;
    const Ref<resources::ResourceBundle> _resourceBundle;
    const Ref<LayoutBundle> _art; // the layout's access to _resourceBundle
    Phase _phase = Away;
    Inject<model::ILayoutDataModel> _layouts;
};

extern template class LayoutHost<ui::controls::LayoutGroup>;
extern template class LayoutHost<kit::ItemRenderer>;

}
