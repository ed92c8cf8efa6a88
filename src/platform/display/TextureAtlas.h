#pragma once
#include "base/Value.h"
#include "display/Texture.h"
#include <optional>
#include <unordered_map>
#include <vector>

namespace display {

// Named parts of one texture. The list "SubTexture" of the description has their regions in pixels of the file.
class TextureAtlas : public Object {
public:
    TextureAtlas(Ref<Texture>, const Value& description); // DataError if a region is broken

    const Ref<Texture>& whole() const { return _whole; }
    Ref<Texture> texture(std::string_view name) const; // the same object each time
    std::vector<Ref<Texture>> textures(std::string_view prefix = {}) const; // in ascending order of their names
    std::optional<Rect> scale9(std::string_view name) const; // the part that can be stretched, in points
    std::optional<std::string> color(std::string_view name) const; // "0xRRGGBB"
    double usage() const { return _usage; } // the share of the texture that is covered by regions

protected:
    void disposing() override;

private:
    struct Region {
        std::string name;
        Ref<Texture> texture = nullptr;
        std::optional<Rect> grid = {}; // as shares of the region
        std::string color = {};
    };
    const Region* find(std::string_view name) const;

    Ref<Texture> _whole;
    std::vector<Region> _regions; // by name
    double _usage = 0;
};

}
