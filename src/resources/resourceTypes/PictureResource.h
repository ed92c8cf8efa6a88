#pragma once
#include "display/Bitmap.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// One whose first file is a picture. A download is read on another thread; what comes in a data bundle is there at once.
class PictureResource : public BaseResource {
protected:
    struct Picture {
        display::Bitmap bitmap;
        double width, height; // in pixels, as its makers saw it
        double factor = 1; // that the bitmap was made smaller by
        double sharpness; // that was asked for
    };
    void readPicture(const Bytes&);
    virtual void useful(Picture&) = 0; // may throw like initContent()
    virtual double sharpness() const { return 1; } // less when the GPU is short of memory
    bool isKept() const override;

private:
    struct Reading;
    void finish(const std::shared_ptr<Reading>&);
};

}
