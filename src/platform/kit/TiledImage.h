#pragma once
#include "kit/FillingImage.h"

namespace kit {

// Repeats a texture over its whole size, from the top left corner.
class TiledImage : public FillingImage {
public:
    explicit TiledImage(Ref<display::Texture> = nullptr, double textureScale = 1);
    const Ref<display::Texture>& texture() const { return shown(); }
    virtual void setTexture(Ref<display::Texture>);
    static void describe(Describe<TiledImage>&);

protected:
    void fill() override;
};

}
