#pragma once
#include "kit/SlicedImage.h"

namespace ui::controls {

// A frame whose corners, edges and middle are filled with copies of their part of the texture, instead of being stretched.
class Scale9TiledImage : public kit::SlicedImage {
public:
    explicit Scale9TiledImage(Ref<kit::Scale9Textures>, double textureScale = 1);

    Ref<kit::Scale9Textures> textures() const { return static_cast<kit::Scale9Textures*>(_textures.get()); }
    void setTextures(Ref<kit::Scale9Textures>); // never null; the image keeps its size
    void setWidth(double) override;
    void setHeight(double) override;
    void readjustSize(); // to the texture's size
    bool snap() const { return _snaps; } // rounds the size up to a whole number of copies
    void setSnap(bool);
    static void describe(Describe<Scale9TiledImage>&);

protected:
    void fill() override;

private:
    bool _snaps = false;
};

}
