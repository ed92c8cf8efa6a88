#include "resources/resourceTypes/PictureResource.h"
#include "base/Error.h"
#include "base/Log.h"
#include "display/Atf.h"
#include "time/MainLoop.h"

namespace resources::resourceTypes {

struct PictureResource::Reading {
    Picture picture;
    std::exception_ptr error;
};

void PictureResource::readPicture(const Bytes& file)
{
    static bool isTold = false;
    const bool isPacked = display::imageKind(file) == display::ImageKind::Atf && display::isPackedAtf(file);
    if (isPacked && !std::exchange(isTold, true))
        log(Level::WARNING, "Packed ATF textures aren't supported. They are left out: " + urls()[0]);
    auto read = [file, isPacked, sharpness = sharpness()] {
        auto reading = std::make_shared<Reading>();
        Picture& picture = reading->picture;
        picture.sharpness = sharpness;
        try {
            if (isPacked) { // a transparent picture takes its place
                const display::PixelSize size = display::imageSize(file);
                picture.bitmap = display::Bitmap(size.width, size.height);
            } else {
                picture.bitmap = display::readImage(file);
            }
            picture.width = picture.bitmap.width();
            picture.height = picture.bitmap.height();
            display::Bitmap smaller = sharpness < 1 ? picture.bitmap.scaled(sharpness) : display::Bitmap();
            if (!smaller.isEmpty()) { // pictures of a single pixel can't be scaled
                picture.factor = smaller.width() / picture.width;
                picture.bitmap = std::move(smaller);
            }
        } catch (const std::exception&) {
            reading->error = std::current_exception();
        }
        return reading;
    };
    if (fromBundle())
        finish(read());
    else
        mainLoop().work(read, bind(&PictureResource::finish));
}

void PictureResource::finish(const std::shared_ptr<Reading>& reading)
{
    if (reading->error) {
        unreadable(messageOf(reading->error));
        return refuse(reading->error);
    }
    try {
        useful(reading->picture);
    } catch (const Error&) {
        refuse(std::current_exception());
    }
}

// WebP and ATF files aren't saved on the device.
bool PictureResource::isKept() const
{
    const display::ImageKind kind = display::imageKind(download(0));
    return kind != display::ImageKind::Webp && kind != display::ImageKind::Atf;
}

}
