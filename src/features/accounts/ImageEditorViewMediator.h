#pragma once
#include "accounts/ImageEditorView.h"
#include "sounds/ISoundManager.h"
#include "view/BaseViewMediator.h"

namespace mediator {

class ImageEditorViewMediator : public ViewMediatorOf<view::ImageEditorView> {
    void registerListeners() override;
    void layoutComplete() override;
    void save();
    void close();

    Weak<display::Image> _image;
    Inject<sounds::ISoundManager> _sounds;
};

}
