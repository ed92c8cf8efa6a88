#include "accounts/ImageEditorViewMediator.h"
#include "display/Image.h"
#include "kit/Button.h"
#include "ui/controls/TouchSheet.h"

namespace mediator {

namespace {

constexpr double boundsPercentSize = 0.9; // share of the frame that the picture can't leave

}

void ImageEditorViewMediator::registerListeners()
{
    addButtonListeners("saveButton", &ImageEditorViewMediator::save);
    addButtonListeners("closeButton", &ImageEditorViewMediator::close);
}

void ImageEditorViewMediator::layoutComplete()
{
    auto* frame = getLayoutGroup("imageContainer");
    if (!frame || _image)
        return;
    const double width = frame->width(), height = frame->height();
    auto image = make<display::Image>(display::Texture::fromBitmap(view().imageData));
    _image = image;
    const double margin = (1 - boundsPercentSize) / 2;
    auto sheet = make<ui::controls::TouchSheet>(
        image, false, Rect{width * margin, height * margin, width * boundsPercentSize, height * boundsPercentSize});
    const bool isWide = sheet->width() > sheet->height();
    const double scale = isWide ? height / sheet->height() : width / sheet->width();
    sheet->setScaleX(scale);
    sheet->setScaleY(scale);
    if (isWide)
        sheet->setX((width - sheet->width()) / 2);
    else
        sheet->setY((height - sheet->height()) / 2);
    frame->setClipRect(Rect{0, 0, width, height}); // otherwise a wide picture would cover the buttons
    frame->setSize(width, height); // a frame that had the size of its children doesn't grow with the picture
    frame->addChild(sheet);
}

void ImageEditorViewMediator::save()
{
    auto* frame = getLayoutGroup("imageContainer");
    if (!frame || !_image)
        return;
    display::Bitmap framed(int(frame->width()), int(frame->height()));
    framed.fill(0x000000);
    framed.draw(view().imageData, _image->transformTo(frame));
    view().callback(framed);
    close();
}

}
