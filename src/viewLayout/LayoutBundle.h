#pragma once
#include "base/Geometry.h"
#include "display/TextureAtlas.h"

namespace viewLayout {

struct TextureReference;

// The pictures and fonts of one view, as its layout sees them: it names what it needs before they load, and asks for them by
// their ids when it looks for skins. What has not arrived is not there.
class LayoutBundle : public Object {
public:
    // Deferrable ones may come when the view shows already.
    virtual void add(const TextureReference&, bool isDeferrable) = 0;
    virtual void addAsset(const std::string& name, const Value& asset, bool isDeferrable) = 0; // of the layout's "assets"
    virtual void remove(const std::string& name) = 0;

    // A picture file, or a part of an atlas; with the part of it that stretches, in points.
    virtual Ref<display::Texture> texture(std::string_view id, Rect& grid) const = 0;
    virtual Ref<display::TextureAtlas> atlas(std::string_view id) const = 0;
    virtual std::optional<Color> color(std::string_view id) const = 0;
    virtual Ref<Object> font(std::string_view name) const = 0;
};

}
