#pragma once
#include "display/TextureAtlas.h"
#include "resources/resourceTypes/TextureResource.h"

namespace resources::resourceTypes {

// A picture with many others in it, and its description.
class TextureAtlasResource : public BaseTextureResource {
public:
    const Ref<display::TextureAtlas>& textureAtlas() const { return _atlas; }

protected:
    void initContent(const Contents&) override;
    void watch(net::Load&) override;
    double textureScale() const override;
    void build() override;
    void disposing() override;

private:
    Value _description; // while it loads
    Ref<display::TextureAtlas> _atlas;
};

}
