#pragma once
#include "display/Texture.h"
#include "resources/resourceTypes/PictureResource.h"

namespace resources::resourceTypes {

// A picture on the GPU. If the GPU loses it, the file is loaded again into the same texture.
class BaseTextureResource : public PictureResource {
public:
    const Ref<display::Texture>& texture() const { return _texture; }
    // The next functions also have an answer without a texture: 0, or 1 for the scale.
    int width() const { return _texture ? _texture->pixelWidth() : 0; }
    int height() const { return _texture ? _texture->pixelHeight() : 0; }
    double scale() const { return _texture ? _texture->scale() : 1; } // pixels per point
    virtual double usage() const { return 1; } // the share of the texture that is in use
    size_t debugMemUsage() const override { return size_t(width()) * size_t(height()) * 4; }
    void dump() override;

protected:
    virtual double textureScale() const; // pixels per point of the unscaled picture
    virtual void build() { } // creates what depends on the new texture
    void useful(Picture&) override;
    void unreadable(const std::string& error) override;
    double sharpness() const override;
    void disposing() override;

    Ref<display::Texture> _texture;

private:
    void show(const Picture&);
};

// A single picture. If all attempts fail, it counts as loaded, and is transparent. Later requests only hear of the failure.
class TextureResource : public BaseTextureResource {
protected:
    void initContent(const Contents&) override;
    bool makeUpForFailure() override;
};

}
