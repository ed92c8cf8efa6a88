#pragma once
#include "display/Container.h"
#include "wiring/Inject.h"

namespace view {

// The layers of the screen, from the bottom to the top.
struct Layer {
    static constexpr const char *GAME = "game", *HUD = "hud", *OVERLAY = "overlay", *POPUP = "popup", *FLOATER = "floater";
};

// The layers of the "contextView", the container that holds the whole game. An unknown layer throws std::logic_error.
class ViewLayerManager : public Object {
public:
    void addLayer(std::string_view id); // on top of all others
    bool hasLayer(std::string_view id) const { return find(id); }
    display::Container& layer(std::string_view id) const;

    using Child = Ref<display::DisplayObject>;
    Child layerAddChild(std::string_view id, Child child) { return layer(id).addChild(std::move(child)); }
    display::DisplayObject* layerGetChildByName(std::string_view id, std::string_view name) const
    {
        return layer(id).childByName(name);
    }
    // only if it is in this layer
    Child layerRemoveChild(std::string_view id, display::DisplayObject& child, bool dispose = false);
    void layerRemoveChildren(std::string_view id, int begin = 0, int end = -1, bool dispose = false)
    {
        layer(id).removeChildren(begin, end, dispose);
    }

private:
    display::Container* find(std::string_view id) const;

    Inject<display::Container> _contextView{"contextView"};
};

}
