#pragma once
#include "display/text/BitmapFont.h"
#include "resources/resourceTypes/TextureResource.h"

namespace resources::resourceTypes {

class BitmapFontResource : public BaseTextureResource {
public:
    const Ref<display::BitmapFont>& bitmapFont() const { return _font; }

protected:
    void initContent(const Contents&) override;
    double textureScale() const override; // 1 if the property "useTextureScale" is false
    void build() override;
    void disposing() override;

private:
    Bytes _description; // only while loading
    Ref<display::BitmapFont> _font;
};

}
