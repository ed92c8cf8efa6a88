#pragma once
#include "display/Texture.h"
#include "display/text/TextEffects.h"
#include "wiring/Scoped.h"

namespace display {

// The pictures of texts with effects, shared by all that look the same.
class TextPictures : public Scoped {
public:
    class Picture : public Record {
    public:
        Ref<Texture> texture;
        Point corner; // its top left one, in the text's points
    };

    // The picture goes with the last one who holds it.
    Ref<Picture> picture(const TextLayout&, Size box, const TextEffects&, double scale);
    // Changes when the GPU lost the pictures: everybody asks for a new one.
    uint32_t version() const { return _version; }

private:
    void forget();

    std::unordered_map<std::string, Weak<Picture>> _pictures;
    size_t _nextSweep = 64;
    uint32_t _version = 1;
};

}
