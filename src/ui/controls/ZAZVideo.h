#pragma once
#include "media/Video.h"
#include "resources/ResourceRef.h"
#include "resources/resourceTypes/FilmResource.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

// A picture that moves: a film among the other controls. It plays once, as soon as its beginning is there, and sends "complete"
// at its end; one that cannot be played ends at once.
class ZAZVideo : public ZAZImage {
public:
    const std::string& videoId() const { return _videoId; } // the path of the film
    void setVideoId(const std::string&);

    // These are for the film that was named; without one they do nothing.
    double volume() const { return _videoId.empty() ? 0 : _volume; }
    void setVolume(double);
    double duration() const { return _player ? _player->duration() : 0; } // seconds; 0 until it is known
    void play();
    void pause();
    void stop(); // at its beginning
    static void describe(Describe<ZAZVideo>&);

protected:
    void disposing() override;

private:
    using Resource = resources::resourceTypes::FilmResource;
    void begin(Resource&);
    void letGo();

    std::string _videoId;
    resources::ResourceRef<Resource> _film; // as long as it plays: the rest may still come
    Ref<media::VideoPlayer> _player;
    double _volume = 1;
    bool _isPaused = false;
};

}
