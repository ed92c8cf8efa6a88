#pragma once
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace dataModel::spec {
struct CompleteCollectionSpec;
}
namespace model {
class Collected;
}
namespace view {
class PopupManager;
}

namespace ui::listItemRenderer {

// A list item: a collection, and the player's progress with it. A tap opens the collection.
class CollectionButton : public BaseListItemRenderer {
public:
    CollectionButton();
    static void describe(Describe<CollectionButton>&);

private:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
    void refreshProgress(const dataModel::spec::CompleteCollectionSpec&);

    Inject<model::Collected> _collected;
    Inject<view::PopupManager> _popups;
};

}
