#include "help/ImageViewerMediator.h"
#include "display/Image.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "viewLayout/LayoutGroup.h"

namespace mediator {

using resources::resourceTypes::TextureResource;

void ImageViewerMediator::registerListeners()
{
    view().whenTouched(getControl("closeButton"), bind([this] { close(); }));
}

void ImageViewerMediator::layoutComplete()
{
    const std::string& url = view().url;
    if (view().texture)
        show(view().texture);
    else if (url.empty())
        close();
    else
        _picture = _resources->loadResource<TextureResource>(url, {.decorate = !url.starts_with("http")},
            bind([this](TextureResource& picture) { show(picture.texture()); }), bind([this](TextureResource&) { close(); }));
}

// Centres the picture, and scales it down if it doesn't fit.
void ImageViewerMediator::show(Ref<display::Texture> texture)
{
    auto* frame = getLayoutGroup("imageContainer");
    if (!frame)
        return;
    const double width = texture->width(), height = texture->height();
    const double scale = std::min({1., frame->width() / width, frame->height() / height});
    auto image = make<display::Image>(std::move(texture));
    image->setPivotX(width / 2);
    image->setPivotY(height / 2);
    image->setScaleX(scale);
    image->setScaleY(scale);
    image->setX(frame->width() / 2);
    image->setY(frame->height() / 2);
    frame->addChild(image);
}

}
