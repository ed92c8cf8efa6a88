#pragma once
#include "display/ImageFiles.h"

namespace display {

// Content hosts may send JPEG XR. DataError for what is broken or has colours that no screen shows.
PixelSize shownSize(int64_t width, int64_t height); // beyond the limits of a picture, too
PixelSize jpegXrSize(const Bytes&);
Bitmap readJpegXr(const Bytes&);

}
