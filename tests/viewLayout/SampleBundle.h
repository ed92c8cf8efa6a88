#pragma once
#include "kit/Theme.h"
#include "viewLayout/LayoutBundle.h"
#include "viewLayout/PreparedLayout.h"

// Textures for layouts, drawn by code. With isLate they are missing until arrive().
class SampleBundle : public viewLayout::LayoutBundle {
public:
    explicit SampleBundle(bool isLate = false);
    void arrive() { _isThere = true; }
    std::vector<std::string> wanted;

    void add(const viewLayout::TextureReference& reference, bool) override { wanted.push_back(reference.text); }
    void addAsset(const std::string& name, const Value&, bool) override { wanted.push_back(name); }
    void remove(const std::string& name) override { std::erase(wanted, name); }
    Ref<display::Texture> texture(std::string_view id, Rect& grid) const override;
    Ref<display::TextureAtlas> atlas(std::string_view) const override { return _isThere ? _atlas : nullptr; }
    std::optional<Color> color(std::string_view id) const override;
    Ref<Object> font(std::string_view) const override { return nullptr; }

private:
    Ref<display::TextureAtlas> _atlas;
    bool _isThere;
};

class SampleTheme : public kit::Theme {
public:
    explicit SampleTheme(display::Container& root);
};
