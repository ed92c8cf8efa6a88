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

std::string ViewLayerManager::debugDumpLayers() const
{
    std::string dump;
    for (int i = 0; i < _contextView->numChildren(); ++i) {
        const auto* layer = dynamic_cast<const display::Container*>(_contextView->childAt(i));
        if (!layer || layer->name().empty())
            continue;
        dump += (dump.empty() ? "" : "\n") + ("Layer - " + layer->name()) + "\n";
        for (int j = 0; j < layer->numChildren(); ++j)
            dump += classSimpleName(*layer->childAt(j)) + "\n";
        dump += std::string(20, '-');
    }
    return dump;
}

}
