#include "lobby/LobbyFloor.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/DataResource.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

LobbyBackgroundSlice::LobbyBackgroundSlice()
    : BaseView("lobbyBackgroundSlice.json")
{
    _showActivity = false;
}

void LobbyBackgroundSlice::setData(const std::string& textureUrl)
{
    auto* image = getZAZImage("background");
    if (!image || image->imageUrl() == textureUrl)
        return;
    image->setImageUrl({}); // releases the previous picture first
    image->setImageUrl(textureUrl);
}

bool LobbyBackgroundSlice::isPainted() const
{
    const auto* image = getZAZImage("background", true);
    return image && image->texture() != ZAZImage::dummyTexture();
}

void LobbyBackgroundSlice::describe(Describe<LobbyBackgroundSlice>& c)
{
    c.base<BaseView>();
}

LobbyAnimationSlice::LobbyAnimationSlice()
    : BaseView("lobbyAnimationSlice.json")
{
    _showActivity = false;
}

void LobbyAnimationSlice::setData(const std::string& skeletonUrl)
{
    using resources::resourceTypes::JSONResource;
    auto* figure = getControl<VAVIvade>("spine");
    if (!figure || skeletonUrl == _url)
        return;
    figure->stop();
    _skeleton.reset();
    _url = skeletonUrl;
    _skeleton = _resources->loadResource<JSONResource>(
        _url, {.priority = net::Priority::Low}, bind([this, figure](JSONResource& skeleton) {
            figure->setData(skeleton.data());
            animations::AnimationUtil::animate(this, {}, {}, true);
        }));
}

void LobbyAnimationSlice::describe(Describe<LobbyAnimationSlice>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

LobbyFloor::LobbyFloor(view::LobbyView& view)
    : _view(&view)
    , _pictures{"backgroundContainer", "lobbyBackgroundSlice", "images2/LobbyBackground/CASINO_FLOOR_A_Strips_", ".webp"}
    , _figures{"animationContainer", "lobbyAnimationSlice", "lobby/LobbyBackground/CASINO_FLOOR_A_Strips_", "_spine.json"}
{
}

void LobbyFloor::postConstruct()
{
    _clock = _processes->createMiniProcessManager("LobbyViewMediatorBackground");
    _pictures.next = _figures.next = int(random().whole(0, numPictures - 1));
    listen(*_backgrounded, [this] { _clock->pause(); });
    listen(*_foregrounded, [this] { _clock->resume(); });
}

void LobbyFloor::disposing()
{
    if (auto clock = std::exchange(_clock, nullptr))
        clock->dispose();
    Scoped::disposing();
}

void LobbyFloor::start()
{
    start(_pictures);
    start(_figures);
}

bool LobbyFloor::isPainted() const
{
    for (int i = 0; i < _view->getControlGroupLength(_pictures.group); ++i) {
        const auto* slice = _view->getFromGroup<ui::controls::LobbyBackgroundSlice>(_pictures.group, i);
        if (slice && !slice->isPainted())
            return false;
    }
    return true;
}

template <class Slice> void LobbyFloor::start(Row<Slice>& row)
{
    if (!_view->getControl(row.container, true))
        return;
    const int length = _view->getControlGroupLength(row.group);
    if (length > 1)
        row.apart = _view->getControlFromGroup(row.group, 1)->x() - _view->getControlFromGroup(row.group, 0)->x();
    for (int i = 0; i < length; ++i)
        move(row, i, "initSliceTween" + std::to_string(i));
}

template <class Slice> Ref<Animation> LobbyFloor::move(Row<Slice>& row, int index, const std::string& animation)
{
    auto* slice = _view->getFromGroup<Slice>(row.group, index);
    if (!slice)
        return nullptr;
    const int number = row.next + 1; // from 01 to 25
    row.next = number % numPictures;
    slice->setData(row.beginning + std::string(number < 10 ? "0" : "") + std::to_string(number) + row.ending);
    Ref<Animation> moving = _view->playAnimation(animation, *slice, bind([this, &row, index] { recycle(row, index); }));
    _clock->tweens.addUntracked(moving);
    return moving;
}

template <class Slice> void LobbyFloor::recycle(Row<Slice>& row, int index)
{
    if (!_view || _view->removed() || !_view->getControl(row.container, true))
        return;
    // The others still move on in this frame, and it begins in the next one.
    if (const Ref<Animation> moving = move(row, index, "nextSliceTween"))
        moving->onStart = bind([this, &row, index](Animation& itself) { queue(row, index, itself); });
}

// Puts a slice behind the one before it, and lets it move at the same speed: otherwise there are gaps.
template <class Slice> void LobbyFloor::queue(Row<Slice>& row, int index, Animation& moving)
{
    auto* slice = _view && !_view->removed() ? _view->getControlFromGroup(row.group, index) : nullptr;
    if (!slice) // the lobby has gone since the last frame
        return;
    const int length = _view->getControlGroupLength(row.group);
    if (!(row.apart > 0)) {
        const auto* container = _view->getControl(row.container);
        return slice->setX(container->width() / container->scaleX());
    }
    const double end = slice->x();
    slice->setX(_view->getControlFromGroup(row.group, (index + length - 1) % length)->x() + row.apart);
    moving.timeScale = length * row.apart / (slice->x() - end);
}

}
