#pragma once
#include "resources/ResourceRef.h"
#include "ui/controls/LayoutQuad.h"

namespace ui::controls {

// A picture of the game, a player or a prize. Given one side of its size it keeps the proportions of the texture. Touches go
// through it unless somebody wants them.
class ZAZImage : public LayoutQuad<display::Image> {
public:
    explicit ZAZImage(Ref<display::Texture> = nullptr);
    static Ref<display::Texture> dummyTexture(); // a small clear one for those who have none yet

    // Of an asset, or an address in the web. The old picture stays until the new one is there; none takes it away.
    const std::string& imageUrl() const { return _imageUrl; }
    void setImageUrl(std::string, Callback<> loaded = {});
    bool resizeOnLoad = false; // to the size of that picture

    void setTexture(Ref<display::Texture>) override; // the pivot keeps its place in the picture
    bool maintainAspectRatio = true;
    void clearExplicitDimensions() { explicitSize = {unset, unset}; } // its own size counts from the next texture on
    void fillParent(double heightShare = 1, double widthShare = 1, double yOffset = 0, double xOffset = 0); // and in its middle

    // The part of the texture that is stretched over the image, from 0 to 1.
    struct Crop {
        double startU = 0, startV = 0, endU = 1, endV = 1;
        bool operator==(const Crop&) const = default;
    };
    const Crop& textureOffset() const { return _crop; }
    void setTextureOffset(const Crop&);
    double colorPercent() const { return _colorPercent; } // 0 is black, 1 as it is
    void setColorPercent(double);
    static void describe(Describe<ZAZImage>&);

protected:
    void showTexture(Ref<display::Texture>); // without moving the pivot or the corners
    void useTextureSize();
    void disposing() override;

private:
    using Resource = resources::resourceTypes::TextureResource;
    void loaded(Resource&);
    bool resize() override;

    std::string _imageUrl;
    resources::ResourceRef<Resource> _loading, _shown; // held as long as it may be seen
    Callback<> _loaded;

    Crop _crop;
    double _colorPercent = 1;
};

}
