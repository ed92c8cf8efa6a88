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

// Plays a film in the middle of the stage on black, above everything else. A tap ends it. Completion is always signalled, even if
// the film can't be played.
class ZAZStageVideo : public display::Container {
public:
    explicit ZAZStageVideo(media::Mixer&);
    void playVideo(const std::string& path);
    void playVideoFromBytes(Bytes);
    void stopVideo(); // doesn't signal completion
    void setVolume(double); // of what plays
    bool isPlaying() const { return _isPlaying; }
    Signal<> videoCompleteSignal; // listeners may dispose of this object

protected:
    void disposing() override;

private:
    void show(Ref<media::VideoPlayer>);
    void fit();
    void complete();

    media::Mixer& _mixer;
    const Ref<display::Quad> _background;
    const Ref<display::Image> _picture;
    resources::ResourceRef<resources::resourceTypes::FilmResource> _film; // held while it plays
    Ref<media::VideoPlayer> _player;
    bool _isPlaying = false;
};

}
