#pragma once
#include "display/ImageFiles.h"

namespace display {

// Content hosts may send JPEG XR. DataError for broken files and for colours that can't be shown.
PixelSize shownSize(int64_t width, int64_t height); // DataError for a size that no picture may have
PixelSize jpegXrSize(const Bytes&);
Bitmap readJpegXr(const Bytes&);

}
