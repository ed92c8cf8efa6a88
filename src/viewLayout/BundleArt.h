#pragma once
#include "resources/ResourceBundle.h"
#include "viewLayout/LayoutBundle.h"

namespace viewLayout {

// Gives a layout access to the resources of its view.
class BundleArt : public LayoutBundle {
public:
    explicit BundleArt(Ref<resources::ResourceBundle> bundle)
        : _bundle(std::move(bundle))
    {
    }

    void add(const TextureReference&, bool isDeferrable) override;
    void addAsset(const std::string& name, const Value& asset, bool isDeferrable) override;
    void remove(const std::string& name) override { _bundle->removeResource(name); }
    Ref<display::Texture> texture(std::string_view id, Rect& grid) const override;
    Ref<display::TextureAtlas> atlas(std::string_view id) const override;
    std::optional<Color> color(std::string_view id) const override { return _bundle->getColor(id); }
    Ref<Object> font(std::string_view name) const override;
    resources::resourceTypes::BaseResource* resource(std::string_view name) const override { return _bundle->getResource(name); }

private:
    const Ref<resources::ResourceBundle> _bundle;
};

}
