#pragma once
#include "display/Texture.h"
#include "view/BaseView.h"

namespace view {

// Shows one picture, scaled down if it is larger than the screen. Without a picture the view closes at once.
class ImageViewerView : public BaseView {
public:
    ImageViewerView()
        : BaseView("imageViewerViewLayout.json")
    {
    }

    // Set the picture before the view is added to the stage. The texture takes precedence over the url, which is the path of an
    // asset or a web address.
    void SetImageFromURL(std::string url) { this->url = std::move(url); }
    void SetImageFromTexture(Ref<display::Texture> texture) { this->texture = std::move(texture); }
    void SetImageFromBitmapData(const display::Bitmap& bitmap) { texture = display::Texture::fromBitmap(bitmap); }

    Ref<display::Texture> texture;
    std::string url;
};

}
