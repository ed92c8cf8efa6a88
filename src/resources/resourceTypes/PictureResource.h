#pragma once
#include "display/Bitmap.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// A resource whose first file is a picture. Downloads are decoded on a worker thread, files from a data bundle immediately.
class PictureResource : public BaseResource {
protected:
    struct Picture {
        display::Bitmap bitmap;
        double width, height; // in pixels, before scaling
        double factor = 1; // scale of the bitmap
        double sharpness; // the scale that was requested
    };
    void readPicture(const Bytes&);
    virtual void useful(Picture&) = 0; // receives the decoded picture; may throw like initContent()
    virtual void unreadable(const std::string& /*error*/) { } // before the failure is handled
    virtual double sharpness() const { return 1; } // scale for the bitmap; below 1 after the GPU ran out of memory
    bool isKept() const override;

private:
    struct Reading;
    void finish(const std::shared_ptr<Reading>&);
};

}
