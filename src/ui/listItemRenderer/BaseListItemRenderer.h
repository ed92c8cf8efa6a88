#pragma once
#include "core/ProcessManager.h"
#include "view/ControlGetters.h"
#include "viewLayout/LayoutHost.h"

namespace ui::listItemRenderer {

// A row of the game's lists. Its layout reads the values "item" and "selected"; derive a class only for rows that do more. A row
// is built each time it is added to the stage, and can then show different items. It stays hidden until its first item is drawn.
class BaseListItemRenderer : public viewLayout::LayoutHost<kit::ItemRenderer>, public view::ControlGetters<BaseListItemRenderer> {
public:
    explicit BaseListItemRenderer(std::string viewLayoutUrl);

    display::Container* getLayer(std::string_view) const override { return nullptr; }
    processes::BaseProcessManager& processManager() const override; // that of the view around it
    bool isRow() const override { return true; }

    // Dispatched each time the row is added to the stage, is built, or leaves the stage.
    BaseSignal addedToStageSignal{"BaseListItemRenderer_addedToStage"}, loadedSignal{"BaseListItemRenderer_loaded"},
        removeFromStageSignal{"BaseListItemRenderer_removeFromStage"};

    void setOwner(kit::List*) override;
    void setSelected(bool) override;
    bool hasScrolled() const { return _hasScrolled; } // whether the list has scrolled since the last touch on the row began
    static bool hasParentScrolled(const display::DisplayObject&); // for controls in a row: ignore a tap that only ended a scroll

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<BaseListItemRenderer>&);

protected:
    ~BaseListItemRenderer() override;
    void postConstruct() override;
    void draw() final;
    void tapped() override;

    // For derived classes, called after the layout has read the item.
    virtual void drawDataChange(const Value& data, resources::ResourceBundle&) { (void)data; } // null: the row has no item
    virtual void drawSelectionChange(resources::ResourceBundle&) { }
    virtual void makeVisible() { setVisible(true); }

    bool isLoaded() const { return phase() >= Built; }

private:
    void loadLayout() override;
    void controlsAdded() override;
    void finishLayout() override;
    void layoutFailed() override { tellOwner(); } // so that the list doesn't wait for this row
    void leaveStage() override;
    void tellOwner();

    bool _hasScrolled = false;
    Call _showing;

    Inject<processes::ProcessManager> _processManager;
};

}
