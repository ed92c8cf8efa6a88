#pragma once
#include "display/Container.h"
#include "display/Texture.h"

namespace display {
class Image;
class Quad;
class TextField;
}

namespace app {

// Covers the whole window from the first picture until the game can be played: the logo, how far the start is, and for
// developers what it waits for. Measures are pixels.
class SplashScreen : public display::Container {
public:
    static constexpr const char* NAME = "splashScreen";
    explicit SplashScreen(Ref<display::Texture> logo, bool showsBarriers = false);

private:
    void fit();
    void showProgress(double done, double total);
    void showBarriers(const std::string& lines); // none: the last ones stay
    void centreText();

    Size _window;
    Ref<display::TextField> _loadingText, _barrierText;
    Ref<display::Quad> _background;
    Ref<display::Image> _logo;
};

}
