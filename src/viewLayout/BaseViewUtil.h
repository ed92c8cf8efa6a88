#pragma once
#include "display/TextureAtlas.h"
#include "kit/Button.h"

namespace resources {
class ResourceBundle;
}
namespace viewLayout {
class ViewLayout;
}

namespace util::BaseViewUtil {

// Skins a button with the pictures of one family: "Blue_NonFocus", "Blue_Focus", "Blue_Select" or "Blue_Selected", and
// "Blue_Disable". Where one is missing, the button keeps its skin.
void initializeButton(const display::TextureAtlas&, kit::Button&, const std::string& name, bool hasDisableState = true);
// Takes pictures that the atlas lacks from the layout's bundles.
void initializeButton2(const viewLayout::ViewLayout&, kit::Button&, const std::string& name,
    const display::TextureAtlas* = nullptr, bool hasDisableState = true);
void initializeRadioButton(const display::TextureAtlas&, kit::Radio&, const std::string& name); // with a pointer when selected

// Adds the atlases that contain these pictures.
void addTextureAtlasReferences(resources::ResourceBundle&, const std::vector<std::string>& textureIds);

// The nearest ancestor with a name or of a class; never the object itself.
display::Container* getParentByName(std::string_view name, const display::DisplayObject&);
template <class T> T* getParentByClass(const display::DisplayObject& object)
{
    for (display::Container* each = object.parent(); each; each = each->parent()) {
        if (T* found = dynamic_cast<T*>(each))
            return found;
    }
    return nullptr;
}

}

namespace util::ControlsUtil {

// The scale of an object including all its ancestors, multiplied with the given one.
Point getTotalScale(const display::DisplayObject&, Point = {1, 1});

}
