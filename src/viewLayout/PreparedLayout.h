#pragma once
#include "viewLayout/LayoutEntry.h"
#include <map>

namespace model {
class ILayoutDataModel;
}

namespace viewLayout {

// A picture, atlas or font that the entries of a layout name. Context keys may still stand in it.
struct TextureReference {
    enum Kind : uint8_t { Texture, Atlas, Font } kind;
    std::string text;
    Value useTextureScale = {}; // of a font

    bool operator==(const TextureReference&) const = default;
};

// A layout with its bases, styles and overrides put together, as the device in force reads it. It never changes, and all views of
// that name share it.
struct PreparedLayout : Record {
    std::string name;
    std::optional<int> simple; // how it is placed: 0 over several frames, 1 at once, 2 at once without a second look
    std::vector<LayoutEntry> controls;
    std::map<std::string, LayoutEntry, std::less<>> styles;
    std::vector<Value> help; // in the order of their keys
    Value data, animations, assets, sound;
    std::vector<TextureReference> textures;

    std::vector<std::pair<std::string, Value>> bases; // that it was made from
};

}
