#include "view/ViewLayerManager.h"
#include "base/Error.h"

namespace view {

display::Container* ViewLayerManager::find(std::string_view id) const
{
    return dynamic_cast<display::Container*>(_contextView->childByName(id));
}

display::Container& ViewLayerManager::layer(std::string_view id) const
{
    if (display::Container* layer = find(id))
        return *layer;
    throw std::logic_error("BaseView.getLayer - Layer ID: " + std::string(id) + " does not exist.");
}

void ViewLayerManager::addLayer(std::string_view id)
{
    auto layer = make<display::Container>();
    layer->setName(std::string(id));
    _contextView->addChild(layer);
}

Ref<display::DisplayObject> ViewLayerManager::layerRemoveChild(std::string_view id, display::DisplayObject& child, bool dispose)
{
    display::Container& layer = this->layer(id);
    Ref<display::DisplayObject> held = &child;
    if (child.parent() == &layer)
        layer.removeChild(child, dispose);
    return held;
}

}
