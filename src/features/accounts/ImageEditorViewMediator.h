#pragma once
#include "accounts/ImageEditorView.h"
#include "view/BaseViewMediator.h"

namespace mediator {

class ImageEditorViewMediator : public ViewMediatorOf<view::ImageEditorView> {
    void registerListeners() override;
    void layoutComplete() override;
    void save();
    void close() { view().removeFromParent(true); }

    Weak<display::Image> _image;
};

}
