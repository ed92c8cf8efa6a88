#pragma once
#include "display/Container.h"
#include "display/Texture.h"
#include "wiring/Inject.h"

namespace display {
class Image;
class Quad;
class TextField;
}
namespace model {
class PreloaderProgressTracker;
}

namespace app {

// Covers the whole window until the game can be played. Shows the logo, the progress of the start, and for developers the signals
// that it waits for. Sizes are in pixels.
class SplashScreen : public display::Container {
public:
    static constexpr const char* NAME = "splashScreen";
    explicit SplashScreen(Ref<display::Texture> logo, bool showsBarriers = false);

private:
    void fit();
    void showProgress(double done, double total);
    void showBarriers(const std::string& lines); // empty: keeps the last text
    void centreText();

    Size _window;
    Ref<display::TextField> _loadingText, _barrierText;
    Ref<display::Quad> _background;
    Ref<display::Image> _logo;
    Inject<model::PreloaderProgressTracker> _progress;
};

}
