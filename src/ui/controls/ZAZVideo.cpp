#include "ui/controls/ZAZVideo.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"

namespace ui::controls {

void ZAZVideo::setVideoId(const std::string& path)
{
    if (path.empty() || path == _videoId || isDisposed())
        return;
    letGo();
    _videoId = path;
    _volume = 1;
    _isPaused = false;
    _film = resources::ResourceManager::instance().loadResource<Resource>(
        path, {}, bind(&ZAZVideo::begin), bind([this](Resource&) { dispatch(display::EventType::Complete); }));
}

void ZAZVideo::begin(Resource& film)
{
    _player = film.play();
    _player->setVolume(_volume);
    if (_isPaused)
        _player->pause();
    _player->onReady = bind([this] { setTexture(_player->texture()); });
    _player->onEnd = bind([this](media::VideoEnd) { dispatch(display::EventType::Complete); });
}

void ZAZVideo::letGo()
{
    if (_player) {
        if (texture() == _player->texture())
            setTexture(nullptr);
        std::exchange(_player, nullptr)->dispose();
    }
    _film.reset();
}

void ZAZVideo::disposing()
{
    letGo();
    ZAZImage::disposing();
}

void ZAZVideo::setVolume(double volume)
{
    if (_videoId.empty())
        return;
    _volume = volume;
    if (_player)
        _player->setVolume(volume);
}

void ZAZVideo::play()
{
    _isPaused = false;
    if (_player)
        _player->play();
}

void ZAZVideo::pause()
{
    _isPaused = true;
    if (_player)
        _player->pause();
}

void ZAZVideo::stop()
{
    _isPaused = true;
    if (_player)
        _player->stop();
}

void ZAZVideo::describe(Describe<ZAZVideo>& c)
{
    using T = ZAZVideo;
    c.base<ZAZImage>();
    c.property<&T::videoId, &T::setVideoId>();
    c.property<&T::volume, &T::setVolume>();
    c.readOnly<&T::duration>();
    c.operation<&T::setVolume>();
    c.operation<&T::play>();
    c.operation<&T::pause>();
    c.operation<&T::stop>();
}

}
