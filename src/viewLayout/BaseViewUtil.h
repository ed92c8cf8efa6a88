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

// Skins a button from the pictures of one family: "Blue_NonFocus", "Blue_Focus", "Blue_Select" or "Blue_Selected", and
// "Blue_Disable". What is missing leaves the skin as it is.
void initializeButton(const display::TextureAtlas&, kit::Button&, const std::string& name, bool hasDisableState = true);
// The same from an atlas or, where that lacks one, from the resources of a layout.
void initializeButton2(viewLayout::ViewLayout&, kit::Button&, const std::string& name, const display::TextureAtlas* = nullptr,
    bool hasDisableState = true);
// With a pointer beside the label while it is selected.
void initializeRadioButton(const display::TextureAtlas&, kit::Radio&, const std::string& name);

// The atlases that hold these pictures.
void addTextureAtlasReferences(resources::ResourceBundle&, const std::vector<std::string>& textureIds);

// The nearest one around an object, never the object itself.
display::DisplayObject* getParentByName(std::string_view name, const display::DisplayObject&);
template <class T> T* getParentByClass(const display::DisplayObject& object)
{
    for (display::Container* each = object.parent(); each; each = each->parent()) {
        if (T* found = dynamic_cast<T*>(each))
            return found;
    }
    return nullptr;
}

// Every plain member of a spec becomes a value of a view's context.
void initializeViewContext(Value& context, const Object& spec);

}

namespace util::ControlsUtil {

// How large one unit of an object shows, as far as the tree goes up. A point that is handed in is multiplied.
Point getTotalScale(const display::DisplayObject&, Point = {1, 1});

}
