#pragma once
#include "base/Numbers.h"
#include "kit/TiledImage.h"
#include "reflect/Names.h"

namespace ui::controls {

enum class TileMode : unsigned char { Horizontal, Vertical, All };

// Fills its area with copies of a texture: one row, one column, or both.
class ZAZTiledImage : public kit::TiledImage {
public:
    using TiledImage::TiledImage;

    TileMode tileMode() const { return _mode; }
    void setTileMode(TileMode);
    void setTexture(Ref<display::Texture>) override;
    void setWidth(double) override;
    void setHeight(double) override;
    // The texture isn't loaded yet; the current one must not be shown.
    bool deferredTexture() const { return _isDeferred; }
    void setDeferredTexture(bool);
    void validate() override;
    static void describe(Describe<ZAZTiledImage>&);

private:
    void fitTiles();

    TileMode _mode = TileMode::All;
    bool _isDeferred = false;
    Size _explicitSize{unset, unset};
};

}

template <> inline constexpr auto Names<ui::controls::TileMode> = texts("horizontal", "vertical", "all");
