#pragma once
#include "base/Bytes.h"
#include "display/Bitmap.h"

namespace display {

enum class ImageKind { Unknown, Webp, Png, Jpeg, Atf, JpegXr };
// By the first bytes, never by a name.
ImageKind imageKind(const Bytes&);

struct PixelSize {
    int width = 0, height = 0;
    bool operator==(const PixelSize&) const = default;
};

// WebP, PNG, JPEG and JPEG XR; on any thread. What is broken, too large or of another kind throws DataError, before memory is
// taken for its pixels.
PixelSize imageSize(const Bytes&);
Bitmap readImage(const Bytes&); // not of ATF, of which only the size is known

Bytes writePng(const Bitmap&);
Bytes writeJpeg(const Bitmap&, int quality = 90); // on black, since it knows no alpha
Bytes writeWebp(const Bitmap&, int quality = 90); // 100: without any loss

}
