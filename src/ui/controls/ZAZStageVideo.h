#pragma once
#include "display/Container.h"
#include "media/Video.h"
#include "resources/ResourceRef.h"
#include "resources/resourceTypes/FilmResource.h"
#include "wiring/Signal.h"

namespace display {
class Image;
class Quad;
}

namespace ui::controls {

// A film in the middle of its stage and on black, over everything else. A tap ends it. However it ends, and whatever is wrong
// with it, it says that it is over.
class ZAZStageVideo : public display::Container {
public:
    explicit ZAZStageVideo(media::Mixer&);
    void playVideo(const std::string& path);
    void playVideoFromBytes(Bytes);
    void stopVideo(); // which is no end
    void setVolume(double); // of what plays
    bool isPlaying() const { return _isPlaying; }
    Signal<> videoCompleteSignal; // whoever hears it may dispose of the film

protected:
    void disposing() override;

private:
    void show(Ref<media::VideoPlayer>);
    void fit();
    void complete();

    media::Mixer& _mixer;
    const Ref<display::Quad> _background;
    const Ref<display::Image> _picture;
    resources::ResourceRef<resources::resourceTypes::FilmResource> _film; // as long as it plays
    Ref<media::VideoPlayer> _player;
    bool _isPlaying = false;
};

}
