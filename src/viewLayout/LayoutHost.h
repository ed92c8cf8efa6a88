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

// A control that a layout fills: a view, or a row of a list. When it comes to the stage it reads the layout, loads what that needs,
// builds and places the controls; when it leaves, all of them go, and whatever it listened to ends.
template <class Control> class LayoutHost : public Control, public IView {
public:
    const std::string& viewLayoutUrl() const { return _viewLayoutUrl; }
    ViewLayout& layout() const override { return *_layout; }
    const Ref<LayoutBundle>& layoutBundle() const override { return _art; }
    resources::ResourceBundle& resourceBundle() const { return *_resourceBundle; }
    void setContextValues(const Value& values) override { _layout->setContextValues(values); }

protected:
    // The controls may go into another container than the host itself.
    LayoutHost(std::string viewLayoutUrl, std::string viewLayoutId, display::Container* viewLayoutParent = nullptr);
    ~LayoutHost() override;
    void disposing() override;

    // What it has to say, in the order of its life.
    virtual void addedToStage() { } // its layout is not read yet: time for layers
    virtual void registerResources(resources::ResourceBundle&) { } // that the layout does not name
    virtual void viewLoaded(resources::ResourceBundle&) { } // the controls are there and not yet in their places
    virtual void layoutComplete() { } // and now they are
    virtual void removeFromStage() { } // its mediator may have closed the layout already

    // The steps themselves, for views and rows as such. Any of them may send it away again.
    void awaitStage();
    virtual void enterStage();
    virtual void loadLayout();
    virtual void layoutRead() { } // nothing is loading yet
    virtual void filesLoaded();
    virtual void controlsAdded();
    virtual void finishLayout();
    virtual void layoutFailed() = 0; // half a layout is none: it stays hidden
    virtual void leaveStage();
    virtual void leavingStage() { } // its controls are still there

    enum Phase { Away, Loading, Built, Complete };
    Phase phase() const { return _phase; }

    std::string _viewLayoutUrl;

private:
    template <class F> void attempt(F step);
    void giveUp(const std::string& why);

    const Ref<ViewLayout> _layout;
    const Ref<resources::ResourceBundle> _resourceBundle;
    const Ref<LayoutBundle> _art; // what the layout finds in there
    Phase _phase = Away;
    Inject<model::ILayoutDataModel> _layouts;
};

extern template class LayoutHost<ui::controls::LayoutGroup>;
extern template class LayoutHost<kit::ItemRenderer>;

}
