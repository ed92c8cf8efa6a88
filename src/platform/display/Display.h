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
    DisplayObject* of = nullptr; // its bounds give the size; without one, the whole stage
    double scale = 1; // pixels per point; the size is cut to whole pixels
    std::optional<Color> background = {}; // transparent without one
};

// Makes the classes of this room known to data.
void installDisplay(Kernel&);

// Shows a tree in a window, brings it the player's hands and the time, and gives pictures of it. One at a time, made by the
// injector.
class Display : public Scoped {
public:
    explicit Display(Ref<device::Window>);

    Stage& stage() { return *_stage; }
    // A second tree in window pixels, drawn last and hit first: the splash screen, the device's cards.
    Stage& topStage() { return *_topStage; }

    // Where the stage shows in the window, in pixels; outside it is black. Whoever gives the stage another size sets this after
    // it: then the stage hears "resize".
    const Rect& viewport() const { return _viewport; }
    void setViewport(Rect pixels);

    bool draw(); // false when nothing changed and the last picture stands
    // For the search after something that changes without saying changed(): each picture that stands is compared with the one
    // that would be drawn, and a difference throws std::logic_error.
    bool comparesPictures = false;
    // As the tree stands now, in a target of its own; never what the window shows.
    Bitmap picture(const PictureOptions& = {});
    int largestTexture() const;
    Signal<GpuError> lackedMemory{"Display_lackedMemory"}; // something could not be shown; whoever hears it frees some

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
    Size _toldSize; // of the stage, with its last "resize"
    Inject<device::Input> _input;
    Inject<device::DeviceInfo> _info;

    DrawList _list;
    // What the window shows, and whether it must be drawn again all the same.
    uint32_t _drawnIn = 0, _textureChanges = 0;
    Size _drawnSize;
    bool _isUncovered = true;
};

}
