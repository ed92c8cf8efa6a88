#pragma once
#include "display/Hands.h"
#include "display/Stage.h"
#include "display/Texture.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

class Kernel;
struct Frame;

namespace device {
class Input;
class Window;
struct DeviceInfo;
}

namespace display {

class Gpu;

struct PictureOptions {
    DisplayObject* of = nullptr; // the object to draw, with its bounds as size; null: the whole stage
    double scale = 1; // pixels per point; the size is cut to whole pixels
    std::optional<Color> background = {}; // transparent without one
};

// Registers the display classes, so that data can create them.
void installDisplay(Kernel&);

// Draws the display tree in a window, passes touches, keys and frames on to it, and takes pictures of it. There is one at a time,
// created by the injector.
class Display : public Scoped {
public:
    explicit Display(Ref<device::Window>);

    Stage& stage() { return *_stage; }
    // A second tree above the first one, in window pixels: for the splash screen and the device's panels.
    Stage& topStage() { return *_topStage; }

    // The stage's area in the window, in pixels; the rest of the window is black. Call setViewport() after each change of the
    // stage's size: it sends "resize".
    const Rect& viewport() const { return _viewport; }
    void setViewport(Rect pixels);

    bool draw(); // false if nothing has changed and the last picture stays
    // For finding objects that change without calling changed(): when draw() keeps the last picture, it compares that with a new
    // one. A difference throws std::logic_error.
    bool comparesPictures = false;
    // Draws the tree as it is now, without showing it in the window.
    Bitmap picture(const PictureOptions& = {});
    int largestTexture() const;
    Signal<GpuError> lackedMemory{"Display_lackedMemory"}; // a texture couldn't be created; listeners should free memory

protected:
    ~Display() override;
    void postConstruct() override;
    void disposing() override;

private:
    void openDoor(Stage&);
    void record(DrawList&);
    void advance(const Frame&);
    void touch(const std::vector<device::Finger>&);
    void resizeWindow(Size);
    void lose();
    void restore();

    Ref<device::Window> _window;
    std::unique_ptr<Gpu> _gpu;
    Ref<Stage> _stage, _topStage;
    Hands _hands;
    Rect _viewport;
    Size _toldSize; // the stage's size when "resize" was sent last
    Inject<device::Input> _input;
    Inject<device::DeviceInfo> _info;

    DrawList _list;
    // The state in which the window was drawn last. _isUncovered: it must be drawn again in any case.
    uint32_t _drawnIn = 0, _textureChanges = 0;
    Size _drawnSize;
    bool _isUncovered = true;
};

}
