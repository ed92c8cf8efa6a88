#pragma once
#include "resources/resourceTypes/PictureResource.h"

namespace resources::resourceTypes {

// A picture that is decoded, but not uploaded to the GPU. Only layouts name this class, in their lists of files.
class BitmapDataResource : public PictureResource {
public:
    void dump() override
    {
        PictureResource::dump();
        _bitmap = {};
    }

protected:
    void initContent(const Contents& contents) override { readPicture(contents[0]); }
    void useful(Picture& picture) override
    {
        _bitmap = std::move(picture.bitmap);
        confirmLoaded();
    }

private:
    display::Bitmap _bitmap;
};

}
