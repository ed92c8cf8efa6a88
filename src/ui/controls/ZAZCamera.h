#pragma once
#include "base/Bytes.h"
#include "device/Forward.h"
#include "display/Bitmap.h"
#include "display/Container.h"

namespace display {
class Image;
}

namespace ui::controls {

// The live picture of the device's camera. Without a camera it is empty.
class ZAZCamera : public display::Container {
public:
    ZAZCamera(device::Pictures&, int width, int height, int frameRate);
    bool isSupported() const; // there is a camera now
    bool hasCamera() const { return bool(_image); } // there was one when this object was created
    display::Bitmap snapshot() const; // as large as the control is now

private:
    void look();

    device::Pictures& _camera;
    display::Bitmap _frame;
    Bytes _seen;
    Ref<display::Image> _image;
};

}
