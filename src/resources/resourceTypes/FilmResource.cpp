#include "resources/resourceTypes/FilmResource.h"

namespace resources::resourceTypes {

Ref<media::VideoPlayer> FilmResource::play()
{
    std::erase_if(_players, [](const auto& player) { return !player; });
    auto player = media::VideoPlayer::open(*_file, *_mixer);
    _players.push_back(player);
    return player;
}

void FilmResource::initContent(const Contents& contents)
{
    if (!_file || _file->data() != contents[0].data())
        take(contents[0]);
    confirmLoaded();
}

void FilmResource::watch(net::Load& load)
{
    listen(load.progressed, [this, &load] {
        const std::shared_ptr<const Inflow>& coming = load.coming();
        if (!coming || load.httpStatus() != 200 || (_file && _file->data() == coming->data()))
            return;
        take(coming);
        confirmBegun();
    });
}

void FilmResource::take(media::MediaFile file)
{
    _file = std::move(file);
    for (const auto& player : _players) {
        if (player)
            player->goOnWith(*_file);
    }
}

bool FilmResource::makeUpForFailure()
{
    for (const auto& player : _players) {
        if (player)
            player->goOnWithout();
    }
    return false;
}

void FilmResource::disposing()
{
    makeUpForFailure();
    BaseResource::disposing();
}

}
