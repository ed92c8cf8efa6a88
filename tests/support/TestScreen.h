#pragma once
#include "desktop/Device.h"
#include "device/Input.h"
#include "device/Window.h"
#include "display/Display.h"
#include "kit/Services.h"
#include "support/Hand.h"
#include "support/TestDevice.h"

// A kernel with an invisible window, controls and input. One point is one pixel unless the test sets another scale. Read the
// window with picture().
class TestScreen : public TestKernel {
    TestHome _home;

public:
    explicit TestScreen(Size pixels = {640, 360}, const std::string& content = {}); // content: empty for a temporary folder
    ~TestScreen();

    display::Stage& stage() { return display->stage(); }
    display::Bitmap picture(const display::PictureOptions& options = {}) { return display->picture(options); }

    device::StartOptions options;
    Ref<device::Window> window;
    Ref<display::Display> display;
    Ref<kit::Services> services;
    Hand hand;
};
