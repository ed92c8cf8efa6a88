#pragma once
#include "help/ImageViewerView.h"
#include "resources/ResourceRef.h"
#include "view/BaseViewMediator.h"

namespace mediator {

class ImageViewerMediator : public ViewMediatorOf<view::ImageViewerView> {
    void registerListeners() override;
    void layoutComplete() override;
    void show(Ref<display::Texture>);
    void close() { view().removeFromParent(true); }

    resources::ResourceRef<resources::resourceTypes::TextureResource> _picture;
    Inject<resources::ResourceManager> _resources;
};

}
