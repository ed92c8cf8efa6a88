#pragma once
#include "view/LayerOperations.h"
#include "wiring/Inject.h"

namespace view {

// The layers of the screen, from the bottom to the top.
struct Layer {
    static constexpr const char *GAME = "game", *HUD = "hud", *OVERLAY = "overlay", *POPUP = "popup", *FLOATER = "floater";
};

// The layers of the "contextView", the container that holds the whole game. An unknown layer throws std::logic_error.
class ViewLayerManager : public Object, public LayerOperations {
public:
    void addLayer(std::string_view id); // on top of all others
    bool hasLayer(std::string_view id) const { return find(id); }
    display::Container& layer(std::string_view id) const;

    std::string debugDumpLayers() const; // the classes of all children, for developers

private:
    display::Container* find(std::string_view id) const;
    display::Container* layerFor(std::string_view id, const std::string&) const override { return &layer(id); }

    Inject<display::Container> _contextView{"contextView"};
};

}
