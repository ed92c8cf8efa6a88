#pragma once
#include "base/Bytes.h"
#include "base/Geometry.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>
#include <string>

namespace device {

struct WindowSettings {
    Size size = {1280, 720}; // in pixels; another in proportion if the monitor is smaller or much larger
    std::string title = {};
    std::optional<Bytes> icon = {}; // a picture file
    bool isOffscreen = false; // no visible window, and no display server is needed; drawing and reading pixels work as usual
};

// The game's window. Its OpenGL ES 3 context has 8 stencil bits, no depth buffer and no multisampling. It is current once the
// window is open.
class Window : public Scoped {
public:
    static Ref<Window> open(const WindowSettings& = {}); // throws std::runtime_error if no window can be opened

    virtual Size pixels() const = 0; // the size in pixels; touches use the same unit
    Signal<Size> resized; // at most once a frame, with the last size
    Signal<> uncovered; // the picture must be drawn again
    virtual void present() = 0; // shows what was drawn

    virtual void setHandPointer(bool) = 0; // true over buttons
    virtual bool isFullScreen() const = 0;
    virtual void setFullScreen(bool) = 0;

    // Drops the context and creates another one at the beginning of the next frame. `contextLost` makes everything in the old
    // context invalid; `contextCreated` follows at once. The window's first frame sends contextCreated too.
    virtual void renewContext() = 0;
    Signal<> contextLost, contextCreated;
    virtual std::string gpu() const = 0; // ends in " (software)" for a software renderer

    using Scoped::timeout; // for calls that end with the window
};

}
