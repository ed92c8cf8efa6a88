#pragma once
#include "base/Geometry.h"
#include "display/TextureAtlas.h"

namespace resources::resourceTypes {
class BaseResource;
}

namespace viewLayout {

struct TextureReference;

// The pictures and fonts of one view. Before they load, the layout adds what it needs; later it finds them by their ids. Files
// that haven't arrived aren't found.
class LayoutBundle : public Object {
public:
    // Deferrable files may arrive after the view has appeared.
    virtual void add(const TextureReference&, bool isDeferrable) = 0;
    virtual void addAsset(const std::string& name, const Value& asset, bool isDeferrable) = 0; // from the layout's "assets"
    virtual void remove(const std::string& name) = 0;

    // A picture file, or a part of an atlas. `grid` receives the part that can be stretched, in points.
    virtual Ref<display::Texture> texture(std::string_view id, Rect& grid) const = 0;
    virtual Ref<display::TextureAtlas> atlas(std::string_view id) const = 0;
    virtual std::optional<Color> color(std::string_view id) const = 0;
    virtual Ref<Object> font(std::string_view name) const = 0;
    virtual resources::resourceTypes::BaseResource* resource(std::string_view) const
    {
        return nullptr;
    } // any file, also unloaded
};

}
