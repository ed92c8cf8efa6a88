#pragma once
#include "viewLayout/LayoutEntry.h"
#include <map>

namespace model {
class ILayoutDataModel;
}

namespace viewLayout {

// A picture, atlas or font that the entries of a layout name. The text may contain context keys.
struct TextureReference {
    enum Kind : uint8_t { Texture, Atlas, Font } kind;
    std::string text;
    Value useTextureScale = {}; // for fonts

    bool operator==(const TextureReference&) const = default;
};

// A layout with its base layouts, styles and overrides combined, for this device. It never changes, and is shared by all views
// with this layout.
struct PreparedLayout : Record {
    std::string name;
    std::optional<int> simple; // placement: 0 over several frames, 1 at once, 2 at once with only one pass
    std::vector<LayoutEntry> controls;
    std::map<std::string, LayoutEntry, std::less<>> styles;
    std::vector<Value> help; // in the order of their keys
    Value data, animations, assets, sound;
    std::vector<TextureReference> textures;

    std::vector<std::pair<std::string, Value>> bases; // the base layouts
};

}
