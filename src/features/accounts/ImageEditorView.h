#pragma once
#include "display/Bitmap.h"
#include "view/BaseView.h"

namespace view {

// Lets the player choose which part of a picture other players see.
class ImageEditorView : public BaseView {
public:
    using Edited = Callback<const display::Bitmap&>;
    ImageEditorView(std::string viewLayoutUrl, display::Bitmap imageData, Edited callback)
        : BaseView(std::move(viewLayoutUrl))
        , imageData(std::move(imageData))
        , callback(std::move(callback))
    {
    }

    const display::Bitmap imageData;
    const Edited callback;
};

}
