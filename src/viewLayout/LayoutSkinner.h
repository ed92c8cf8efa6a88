#pragma once
#include "viewLayout/ConfigurableControl.h"
#include "viewLayout/LayoutBundle.h"
#include <functional>

namespace kit {
class Button;
class ButtonGroup;
class Slider;
}

namespace viewLayout {

class LayoutContext;

// Gives controls their pictures, fonts and colours. Those that aren't loaded yet are set when they arrive.
class LayoutSkinner {
public:
    static constexpr uint32_t missingColor = 0xBAADF00D;

    explicit LayoutSkinner(LayoutContext& context)
        : _context(context)
    {
    }

    // Bundles are searched in this order.
    void addBundle(Ref<LayoutBundle>, bool isFirst = false);
    bool removeBundle(const LayoutBundle&); // false if it isn't one of them
    void clear();

    Ref<display::Texture> texture(std::string_view id) const;
    Ref<Object> scaleTextures(std::string_view id); // a texture, or Scale9Textures or Scale3Textures if it can be stretched
    Ref<display::DisplayObject> image(std::string_view id);
    Ref<display::TextureAtlas> atlas(std::string_view id) const;
    std::optional<Color> color(std::string_view id) const;
    Ref<Object> font(std::string_view name) const;
    resources::resourceTypes::BaseResource* resource(std::string_view name) const;

    void skin(ConfigurableControl&); // all settings of its entry
    // These functions return false if the picture or colour isn't loaded yet; it is set when it arrives.
    bool skin(display::DisplayObject&, std::string_view property, const std::string& textureId);
    bool tint(display::DisplayObject&, const std::string& colorId, uint32_t otherwise);

    void arrived(); // tries again to set everything that was missing
    size_t numDeferred() const { return _deferred.size(); }

private:
    struct Deferred {
        Weak<display::DisplayObject> target;
        std::string property;
        std::function<bool()> again;
    };

    bool attempt(display::DisplayObject&, std::string_view property, std::function<bool()>);
    std::string textOf(const Setting&) const;
    void skinButton(kit::Button&, const LayoutEntry&);
    bool skinGroup(kit::ButtonGroup&, const std::string& skin);
    void skinSlider(kit::Slider&, const LayoutEntry&);
    void setImage(display::DisplayObject&, std::string_view property, const Setting&, double scale = unset);

    LayoutContext& _context;
    std::vector<Ref<LayoutBundle>> _bundles;
    std::unordered_map<std::string, Ref<Object>> _textures;
    std::vector<Deferred> _deferred;
};

}
