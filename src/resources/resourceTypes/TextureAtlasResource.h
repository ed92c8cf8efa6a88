#pragma once
#include "display/TextureAtlas.h"
#include "resources/resourceTypes/TextureResource.h"

namespace resources::resourceTypes {

// A picture that contains many others, and the description of their places.
class TextureAtlasResource : public BaseTextureResource {
public:
    const Ref<display::TextureAtlas>& textureAtlas() const { return _atlas; }
    double usage() const override { return _atlas ? _atlas->usage() : 0; }

protected:
    void initContent(const Contents&) override;
    void watch(net::Load&) override;
    double textureScale() const override;
    void build() override;
    void disposing() override;

private:
    Value _description; // only while loading
    Ref<display::TextureAtlas> _atlas;
};

}
