#pragma once
#include "display/Container.h"
#include "media/Video.h"

namespace display {
class Image;
class Quad;
}

namespace app {

// The maker's short film, before anything else. However it ends, and whatever is wrong with it, the start goes on. Measures are
// pixels.
class SplashVideo : public display::Container {
public:
    SplashVideo(Bytes film, media::Mixer&, Callback<> ended);

protected:
    void disposing() override;

private:
    void fit();

    Ref<media::VideoPlayer> _player;
    Ref<display::Quad> _background;
    Ref<display::Image> _picture;
};

}
