#include "ui/controls/ZAZCamera.h"
#include "device/Pictures.h"
#include "display/Image.h"
#include "display/ImageFiles.h"
#include "display/Transform.h"

namespace ui::controls {

ZAZCamera::ZAZCamera(device::Pictures& camera, int width, int height, int frameRate)
    : _camera(camera)
    , _frame(width, height)
{
    _frame.fill(0x000000);
    if (!camera.hasCamera())
        return;
    _image = make<display::Image>(display::Texture::fromBitmap(_frame));
    addChild(_image);
    every(1. / frameRate, &ZAZCamera::look);
}

bool ZAZCamera::isSupported() const
{
    return _camera.hasCamera();
}

// The picture covers the whole frame.
void ZAZCamera::look()
{
    const Bytes seen = _camera.sight();
    if (seen.isEmpty() || seen.data() == _seen.data())
        return;
    _seen = seen;
    const display::Bitmap picture = display::readImage(seen);
    const double width = _frame.width(), height = _frame.height();
    const double scale = std::max(width / picture.width(), height / picture.height());
    _frame.draw(picture, {scale, 0, 0, scale, (width - scale * picture.width()) / 2, (height - scale * picture.height()) / 2});
    _image->texture()->replace(0, 0, _frame);
}

display::Bitmap ZAZCamera::snapshot() const
{
    display::Bitmap picture(std::max(1, int(width())), std::max(1, int(height())));
    picture.draw(
        _frame, display::Transform::scaled(double(picture.width()) / _frame.width(), double(picture.height()) / _frame.height()));
    return picture;
}

}
