#pragma once
#include "resources/resourceTypes/PictureResource.h"

namespace resources::resourceTypes {

// A picture in memory, for code that reads its pixels.
class BitmapDataResource : public PictureResource {
public:
    const display::Bitmap& bitmapData() const { return _bitmap; }
    size_t debugMemUsage() const override { return size_t(_bitmap.width()) * size_t(_bitmap.height()) * 4; }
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
