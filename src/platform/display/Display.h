#pragma once
#include "display/Stage.h"
#include "wiring/Scoped.h"

namespace device {
class Window;
}

namespace display {

class Gpu;

struct PictureOptions {
    DisplayObject* of = nullptr; // its bounds give the size; without one, the whole stage
    double scale = 1; // pixels per point; the size is cut to whole pixels
    std::optional<Color> background = {}; // transparent without one
};

// Shows a tree in a window and gives pictures of it. One at a time.
class Display : public Scoped {
public:
    explicit Display(Ref<device::Window>);

    Stage& stage() { return *_stage; }
    // A second tree in window pixels, drawn last and hit first: the splash screen, the device's cards.
    Stage& topStage() { return *_topStage; }

    // Where the stage shows in the window, in pixels; outside it is black.
    const Rect& viewport() const { return _viewport; }
    void setViewport(Rect pixels);

    bool draw(); // false when nothing changed and the last picture stands
    // As the tree stands now, in a target of its own; never what the window shows.
    Bitmap picture(const PictureOptions& = {});
    int largestTexture() const;

protected:
    ~Display() override;
    void disposing() override;

private:
    void lose();
    void restore();

    Ref<device::Window> _window;
    std::unique_ptr<Gpu> _gpu;
    Ref<Stage> _stage, _topStage;
    Rect _viewport;
    DrawList _list;
    // What the window shows, and whether it must be drawn again all the same.
    uint32_t _drawnIn = 0, _textureChanges = 0;
    Size _drawnSize;
    bool _isUncovered = true;
};

}
