#include "ui/controls/ZAZStageVideo.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "resources/ResourceManager.h"

namespace ui::controls {

using resources::resourceTypes::FilmResource;

ZAZStageVideo::ZAZStageVideo(media::Mixer& mixer)
    : _mixer(mixer)
    , _background(make<display::Quad>(1, 1, 0x000000))
    , _picture(make<display::Image>())
{
    addChild(_background);
    addChild(_picture);
    listen(*this, display::EventType::AddedToStage, [this] {
        fit();
        listen(*stage(), display::EventType::Resize, &ZAZStageVideo::fit);
    });
    listen(*this, display::EventType::Touch, display::atTouchEnd([this] {
        if (_isPlaying)
            complete();
    }));
}

void ZAZStageVideo::playVideo(const std::string& path)
{
    stopVideo();
    _isPlaying = true;
    _film = resources::ResourceManager::instance().loadResource<FilmResource>(
        path, {}, bind([this](FilmResource& film) { show(film.play()); }), bind([this](FilmResource&) { complete(); }));
}

void ZAZStageVideo::playVideoFromBytes(Bytes film)
{
    stopVideo();
    _isPlaying = true;
    show(media::VideoPlayer::open(std::move(film), _mixer));
}

void ZAZStageVideo::show(Ref<media::VideoPlayer> player)
{
    _player = std::move(player);
    _player->onReady = bind(&ZAZStageVideo::fit);
    _player->onEnd = bind([this](media::VideoEnd) { complete(); });
}

void ZAZStageVideo::stopVideo()
{
    _isPlaying = false;
    _picture->setTexture(nullptr);
    if (_player)
        std::exchange(_player, nullptr)->dispose();
    _film.reset();
}

void ZAZStageVideo::setVolume(double volume)
{
    if (_player)
        _player->setVolume(volume);
}

void ZAZStageVideo::complete()
{
    stopVideo();
    videoCompleteSignal.dispatch();
}

void ZAZStageVideo::fit()
{
    if (!stage())
        return;
    const Size window = stage()->size();
    _background->setWidth(window.width);
    _background->setHeight(window.height);
    if (!_player || !_player->texture())
        return;
    _picture->setTexture(_player->texture());
    const Rect place = media::letterbox(Size{double(_player->width()), double(_player->height())}, window);
    _picture->setX(place.x);
    _picture->setY(place.y);
    _picture->setWidth(place.width);
    _picture->setHeight(place.height);
}

void ZAZStageVideo::disposing()
{
    stopVideo();
    videoCompleteSignal.removeAll();
    Container::disposing();
}

}
