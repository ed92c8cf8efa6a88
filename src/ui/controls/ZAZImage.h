#pragma once
#include "resources/ResourceRef.h"
#include "ui/controls/LayoutQuad.h"

namespace ui::controls {

// A picture of the game, a player or a prize. If only one side of its size is set, it keeps the texture's proportions. Touches
// pass through it unless it is made touchable.
class ZAZImage : public LayoutQuad<display::Image> {
public:
    explicit ZAZImage(Ref<display::Texture> = nullptr);
    static Ref<display::Texture> dummyTexture(); // a small transparent texture for images without a picture

    // The path of an asset, or a web address. The old picture stays until the new one is loaded; an empty text removes it. If the
    // new one doesn't exist, a texture that was set before stays, but not the picture of another address.
    const std::string& imageUrl() const { return _imageUrl; }
    void setImageUrl(std::string, Callback<> loaded = {});
    bool resizeOnLoad = false; // takes the size of the loaded picture

    void setTexture(Ref<display::Texture>) override; // the pivot stays at the same place of the picture
    bool maintainAspectRatio = true;
    void clearExplicitDimensions() { explicitSize = {unset, unset}; } // the next texture determines the size
    // and centres the image there
    void fillParent(double heightShare = 1, double widthShare = 1, double yOffset = 0, double xOffset = 0);

    // The part of the texture that is stretched over the image; values from 0 to 1.
    struct Crop {
        double startU = 0, startV = 0, endU = 1, endV = 1;
        bool operator==(const Crop&) const = default;
    };
    const Crop& textureOffset() const { return _crop; }
    void setTextureOffset(const Crop&);
    double colorPercent() const { return _colorPercent; } // 0 is black, 1 the unchanged picture
    void setColorPercent(double);
    static void describe(Describe<ZAZImage>&);

protected:
    void showTexture(Ref<display::Texture>); // keeps the pivot and the corners
    void useTextureSize();
    void disposing() override;

private:
    using Resource = resources::resourceTypes::TextureResource;
    void loaded(Resource&);
    bool resize() override;

    std::string _imageUrl;
    resources::ResourceRef<Resource> _loading, _shown; // held while it may be visible
    Callback<> _loaded;

    Crop _crop;
    double _colorPercent = 1;
};

}
