#include "app/SplashVideo.h"
#include "display/Image.h"
#include "display/Stage.h"

namespace app {

SplashVideo::SplashVideo(Bytes film, media::Mixer& mixer, Callback<> ended)
    : _player(media::VideoPlayer::open(std::move(film), mixer))
    , _background(make<display::Quad>(1, 1, 0x000000))
    , _picture(make<display::Image>())
{
    addChild(_background);
    addChild(_picture);
    _player->onReady = bind(&SplashVideo::fit);
    _player->onEnd = bind([ended](media::VideoEnd) { ended(); });
    listen(*this, "addedToStage", &SplashVideo::fit);
}

void SplashVideo::fit()
{
    if (!stage())
        return;
    const Size window = stage()->size();
    _background->setWidth(window.width);
    _background->setHeight(window.height);
    _picture->setTexture(_player->texture());
    if (!_picture->texture())
        return;
    const Rect place = media::letterbox(Size{double(_player->width()), double(_player->height())}, window);
    _picture->setX(place.x);
    _picture->setY(place.y);
    _picture->setWidth(place.width);
    _picture->setHeight(place.height);
}

void SplashVideo::disposing()
{
    _player->dispose();
    Container::disposing();
}

}
