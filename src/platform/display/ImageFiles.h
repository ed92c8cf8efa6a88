#pragma once
#include "base/Bytes.h"
#include "display/Bitmap.h"

namespace display {

enum class ImageKind { Unknown, Webp, Png, Jpeg, Atf, JpegXr };
// Recognises the kind by the first bytes.
ImageKind imageKind(const Bytes&);

struct PixelSize {
    int width = 0, height = 0;
    bool operator==(const PixelSize&) const = default;
};

// These read WebP, PNG, JPEG, JPEG XR and ATF, on any thread. Broken, too large and unknown files throw DataError, large ones
// before memory is allocated for the pixels. Photos are upright, however the camera was held.
PixelSize imageSize(const Bytes&);
Bitmap readImage(const Bytes&);

Bytes writePng(const Bitmap&);
Bytes writeJpeg(const Bitmap&, int quality = 90); // JPEG has no alpha: transparent parts become black
Bytes writeWebp(const Bitmap&, int quality = 90); // 100: lossless

}
