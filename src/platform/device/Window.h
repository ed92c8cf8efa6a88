#pragma once
#include "base/Geometry.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace device {

struct WindowSettings {
    Size size = {1280, 720}; // in pixels; shrunk in proportion when the monitor is smaller
    std::string title = {};
    bool isOffscreen = false; // nothing shows, and no display server is needed; drawing and reading pixels work as ever
};

// The window that the game draws in. Its OpenGL ES 3 context, with 8 stencil bits and neither depth nor multisampling, is
// there and current as soon as the window is open.
class Window : public Scoped {
public:
    static Ref<Window> open(const WindowSettings& = {}); // throws std::runtime_error when this machine gives no such window

    virtual Size pixels() const = 0; // of the picture; fingers use the same unit
    Signal<Size> resized; // at most once a frame, with the last size
    Signal<> uncovered; // the picture must be shown again
    virtual void present() = 0; // shows what was drawn

    virtual void setHandPointer(bool) = 0; // over buttons
    virtual bool isFullScreen() const = 0;
    virtual void setFullScreen(bool) = 0;

    // Drops the context and makes another one at the beginning of the next frame. When `contextLost` tells it, everything in
    // the old one is void. `contextCreated` follows at once; the window's first frame tells it too.
    virtual void renewContext() = 0;
    Signal<> contextLost, contextCreated;
    virtual std::string gpu() const = 0; // ends in " (software)" for a software renderer
};

}
