#include "view/LayerOperations.h"

namespace view {

using display::DisplayObject;

LayerOperations::Child LayerOperations::layerAddChild(std::string_view id, Child child)
{
    display::Container* layer = layerFor(id, "add " + child->name());
    return layer ? layer->addChild(std::move(child)) : nullptr;
}

LayerOperations::Child LayerOperations::layerAddChildAt(std::string_view id, Child child, int index)
{
    display::Container* layer = layerFor(id, "add at " + child->name());
    return layer ? layer->addChildAt(std::move(child), index) : nullptr;
}

LayerOperations::Child LayerOperations::layerRemoveChild(std::string_view id, DisplayObject& child, bool dispose)
{
    display::Container* layer = layerFor(id, "remove " + child.name());
    return layer && child.parent() == layer ? layer->removeChild(child, dispose) : Ref(&child);
}

LayerOperations::Child LayerOperations::layerRemoveChildAt(std::string_view id, int index, bool dispose)
{
    display::Container* layer = layerFor(id, "remove " + std::to_string(index));
    DisplayObject* child = layer ? layer->childAt(index) : nullptr;
    return child ? layer->removeChild(*child, dispose) : nullptr;
}

void LayerOperations::layerRemoveChildren(std::string_view id, int begin, int end, bool dispose)
{
    if (display::Container* layer = layerFor(id, "remove " + std::to_string(begin) + "-" + std::to_string(end)))
        layer->removeChildren(begin, end, dispose);
}

bool LayerOperations::layerContains(std::string_view id, const DisplayObject& child) const
{
    const display::Container* layer = layerFor(id, "contains " + child.name());
    return layer && layer->contains(child);
}

DisplayObject* LayerOperations::layerGetChildAt(std::string_view id, int index) const
{
    const display::Container* layer = layerFor(id, "index " + std::to_string(index));
    return layer ? layer->childAt(index) : nullptr;
}

DisplayObject* LayerOperations::layerGetChildByName(std::string_view id, std::string_view name) const
{
    const display::Container* layer = layerFor(id, "looking for " + std::string(name));
    return layer ? layer->childByName(name) : nullptr;
}

int LayerOperations::layerGetChildIndex(std::string_view id, const DisplayObject& child) const
{
    const display::Container* layer = layerFor(id, "index " + child.name());
    return layer ? layer->childIndex(child) : -1;
}

int LayerOperations::layerNumChildren(std::string_view id) const
{
    const display::Container* layer = layerFor(id, "numChildren");
    return layer ? layer->numChildren() : 0;
}

void LayerOperations::layerSetChildIndex(std::string_view id, DisplayObject& child, int index)
{
    if (display::Container* layer = layerFor(id, "set index to " + std::to_string(index) + " " + child.name()))
        layer->setChildIndex(child, index);
}

void LayerOperations::layerSwapChildren(std::string_view id, DisplayObject& first, DisplayObject& second)
{
    if (display::Container* layer = layerFor(id, "swap with " + second.name() + " " + first.name()))
        layer->swapChildren(first, second);
}

void LayerOperations::layerSwapChildrenAt(std::string_view id, int first, int second)
{
    if (display::Container* layer = layerFor(id, "swap " + std::to_string(first) + " and " + std::to_string(second)))
        layer->swapChildrenAt(first, second);
}

}
