#pragma once
#include "media/Video.h"
#include "resources/ResourceRef.h"
#include "resources/resourceTypes/FilmResource.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

// Shows a film among other controls. It plays once, as soon as its beginning is loaded, and sends "complete" at its end, or
// immediately if it can't be played.
class ZAZVideo : public ZAZImage {
public:
    const std::string& videoId() const { return _videoId; } // the path of the film
    void setVideoId(const std::string&);

    // These have no effect if no film is set.
    double volume() const { return _videoId.empty() ? 0 : _volume; }
    void setVolume(double);
    double duration() const { return _player ? _player->duration() : 0; } // in seconds; 0 until it is known
    void play();
    void pause();
    void stop(); // returns to the beginning
    static void describe(Describe<ZAZVideo>&);

protected:
    void disposing() override;

private:
    using Resource = resources::resourceTypes::FilmResource;
    void begin(Resource&);
    void letGo();

    std::string _videoId;
    resources::ResourceRef<Resource> _film; // held while it plays, so that the rest is loaded too
    Ref<media::VideoPlayer> _player;
    double _volume = 1;
    bool _isPaused = false;
};

}
