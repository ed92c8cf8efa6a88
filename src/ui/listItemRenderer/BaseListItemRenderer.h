#pragma once
#include "core/ProcessManager.h"
#include "view/ControlGetters.h"
#include "viewLayout/LayoutHost.h"

namespace ui::listItemRenderer {

// A row of the game's lists. Its layout reads "item", and whether that is "selected"; a class of its own is for rows that do more
// than that. It is built each time it comes to the stage, and then shows whatever items its list gives it. Nothing of it is seen
// before its first item is drawn.
class BaseListItemRenderer : public viewLayout::LayoutHost<kit::ItemRenderer>, public view::ControlGetters<BaseListItemRenderer> {
public:
    explicit BaseListItemRenderer(std::string viewLayoutUrl);

    display::Container* getLayer(std::string_view) const override { return nullptr; }
    processes::BaseProcessManager& processManager() const override; // that of the view around it
    bool isRow() const override { return true; }

    void setOwner(kit::List*) override;
    void setSelected(bool) override;
    bool hasScrolled() const { return _hasScrolled; } // the list, since a touch last began on the row
    static bool hasParentScrolled(const display::DisplayObject&); // for controls in a row: the tap only ended a scroll

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<BaseListItemRenderer>&);

protected:
    ~BaseListItemRenderer() override;
    void postConstruct() override;
    void draw() final;

    // What a row has to say beside that, after its layout has read the item.
    virtual void drawDataChange(const Value& data, resources::ResourceBundle&) { (void)data; } // none: it waits for an item
    virtual void drawSelectionChange(resources::ResourceBundle&) { }
    virtual void makeVisible() { setVisible(true); }

    bool isLoaded() const { return phase() >= Built; }

private:
    void finishLayout() override;
    void layoutFailed() override { tellOwner(); } // which waits for no row that never comes
    void leaveStage() override;
    void tellOwner();

    bool _hasScrolled = false;
    Call _showing;

    Inject<processes::ProcessManager> _processManager;
};

}
