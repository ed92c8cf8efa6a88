#pragma once
#include "display/ImageFiles.h"

namespace display {

// ATF files contain a texture as GPUs keep it, in the compressions of several of them. DataError for broken files.
PixelSize atfSize(const Bytes&);
// Whether the textures are packed once more, in a way that isn't supported: then only the size can be read.
bool isPackedAtf(const Bytes&);
Bitmap readAtf(const Bytes&);

}
