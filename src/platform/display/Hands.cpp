#include "display/Hands.h"
#include "display/Errors.h"
#include "display/Stage.h"
#include "display/Touch.h"

namespace display {

bool Hands::isOnTop(Point at) const
{
    return _top.hitTest(at) != &_top;
}

Point Hands::inGame(Point at) const
{
    Size size = _game.size();
    return {(at.x - _viewport.x) * size.width / _viewport.width, (at.y - _viewport.y) * size.height / _viewport.height};
}

void Hands::touch(const std::vector<device::Finger>& fingers)
{
    std::vector<device::Finger> top, game;
    for (const device::Finger& finger : fingers) {
        auto known = std::find(_onTop.begin(), _onTop.end(), finger.id);
        bool isNew = finger.phase == TouchPhase::Began || finger.phase == TouchPhase::Hover;
        if (isNew ? isOnTop(finger.at) : known != _onTop.end()) {
            if (finger.phase == TouchPhase::Began && known == _onTop.end())
                _onTop.push_back(finger.id);
            else if (finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Cancelled)
                _onTop.erase(known);
            top.push_back(finger);
        } else
            game.emplace_back(finger).at = inGame(finger.at);
    }
    Errors errors;
    errors.guard([&] { _top.touch(top); });
    errors.guard([&] { _game.touch(game); });
    errors.rethrow();
}

void Hands::turnWheel(Point at, Point notches)
{
    if (isOnTop(at))
        _top.turnWheel(at, notches);
    else
        _game.turnWheel(inGame(at), notches);
}

void Hands::press(const device::Key& key)
{
    (_top.keyTarget() ? _top : _game).press(key);
}

}
