#pragma once
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace model {
class Collected;
}
namespace view {
class PopupManager;
}

namespace ui::listItemRenderer {

// A collection on its shelf, with how far the player is. A tap opens it.
class CollectionButton : public BaseListItemRenderer {
public:
    CollectionButton();
    static void describe(Describe<CollectionButton>&);

private:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;

    Inject<model::Collected> _collected;
    Inject<view::PopupManager> _popups;
};

}
