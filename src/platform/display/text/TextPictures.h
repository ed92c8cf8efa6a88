#pragma once
#include "display/Texture.h"
#include "display/text/TextEffects.h"
#include "wiring/Scoped.h"

namespace display {

// A cache for the pictures of texts with effects. Texts that look the same share one.
class TextPictures : public Scoped {
public:
    class Picture : public Record {
    public:
        Ref<Texture> texture;
        Point corner; // its top left one, in the text's points
    };

    // The picture is freed when no Ref holds it any more.
    Ref<Picture> picture(const TextLayout&, Size box, const TextEffects&, double scale);
    // Changes when the GPU has lost the pictures: they must be requested again.
    uint32_t version() const { return _version; }

private:
    void forget();

    std::unordered_map<std::string, Weak<Picture>> _pictures;
    size_t _nextSweep = 64;
    uint32_t _version = 1;
};

}
