#pragma once
#include "display/Texture.h"
#include "view/BaseView.h"

namespace view {

// Shows one picture as large as the screen allows. Without one it closes at once.
class ImageViewerView : public BaseView {
public:
    ImageViewerView()
        : BaseView("imageViewerViewLayout.json")
    {
    }

    // Before it comes to the stage. A texture goes before an address, which is that of an asset or of a page in the web.
    void SetImageFromURL(std::string url) { this->url = std::move(url); }
    void SetImageFromBitmapData(const display::Bitmap& bitmap) { texture = display::Texture::fromBitmap(bitmap); }

    Ref<display::Texture> texture;
    std::string url;
};

}
