#pragma once
#include "desktop/Device.h"
#include "device/Input.h"
#include "device/Window.h"
#include "display/Display.h"
#include "kit/Services.h"
#include "support/Hand.h"
#include "support/TestDevice.h"

// A device with a window that nobody sees, controls, and a hand that touches them. One point is one pixel unless the test says
// otherwise. What is shown is read with picture().
class TestScreen : public TestKernel {
    TestHome _home;

public:
    explicit TestScreen(Size pixels = {640, 360}, const std::string& content = {}); // a folder of its own, if none is named
    ~TestScreen();

    display::Stage& stage() { return display->stage(); }
    display::Bitmap picture(const display::PictureOptions& options = {}) { return display->picture(options); }

    device::StartOptions options;
    Ref<device::Window> window;
    Ref<display::Display> display;
    Ref<kit::Services> services;
    Hand hand;
};
