#pragma once
#include "display/DrawList.h"

namespace display {

class Container;

// The recorded drawing of a flattened container. It keeps the textures alive, because the objects that use them may be deleted.
class Flattened {
public:
    static std::unique_ptr<Flattened> of(Container&); // null if the content needs clipping, masks, colour matrices or 3D

    DrawList list;
    std::vector<Ref<const Texture>> textures;
    double scale = 1; // pixels per unit for which it was recorded
};

}
