#pragma once
#include "display/DrawList.h"

namespace display {

class Container;

// What a flattened container draws. It holds the textures, since what showed them may go.
class Flattened {
public:
    static std::unique_ptr<Flattened> of(Container&); // none when something inside needs more than textures and colours

    DrawList list;
    std::vector<Ref<const Texture>> textures;
    double scale = 1; // pixels per unit that it was recorded for
};

}
