#pragma once
#include "display/Texture.h"
#include "resources/resourceTypes/PictureResource.h"

namespace resources::resourceTypes {

// A picture on the GPU. Whenever that loses it, the file is loaded again into the same texture.
class BaseTextureResource : public PictureResource {
public:
    const Ref<display::Texture>& texture() const { return _texture; }
    void dump() override;

protected:
    virtual double textureScale() const; // pixels per point of the picture as its makers saw it
    virtual void build() { } // what stands on the new texture
    void useful(Picture&) override;
    double sharpness() const override;
    void disposing() override;

    Ref<display::Texture> _texture;

private:
    void show(const Picture&);
};

// A single one. When all attempts have failed it is loaded all the same, and transparent.
class TextureResource : public BaseTextureResource {
protected:
    void initContent(const Contents&) override;
    bool makeUpForFailure() override;
};

}
