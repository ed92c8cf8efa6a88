#pragma once
#include "device/Window.h"
#include "display/Display.h"
#include "support/TestKernel.h"

// A kernel with a window that nobody sees. What it shows is read with picture().
class TestScreen : public TestKernel {
public:
    explicit TestScreen(Size size = {640, 360})
        : window(device::Window::open({.size = size, .isOffscreen = true}))
        , display(make<display::Display>(window))
    {
        stage().setSize(size);
        frames(1);
    }
    ~TestScreen()
    {
        display->dispose();
        window->dispose();
        display = nullptr;
        window = nullptr;
        endFrame();
    }

    display::Stage& stage() { return display->stage(); }
    display::Bitmap picture(const display::PictureOptions& options = {}) { return display->picture(options); }

    Ref<device::Window> window;
    Ref<display::Display> display;
};
