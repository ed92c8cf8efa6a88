#pragma once
#include "base/Value.h"
#include "time/Timeline.h"
#include <vector>

namespace animations {

// A movement as layouts describe it, made anew for each object that it moves.
class AnimationTween : public Object {
public:
    explicit AnimationTween(const Value& definition); // Error for one that names no kind of movement

    // Of the object itself. "[10,20]" is another number each time.
    Ref<Animation> createTween(Object& target) const;

private:
    enum class Kind : uint8_t { Tween, Timeline };

    Kind _kind;
    double _duration = 1, _stagger = 0, _timeScale = 1;
    Value _position = "+=0";
    ::Timeline::Align _align = ::Timeline::Normal;
    Value _settings, _from, _to;
    std::vector<Ref<const AnimationTween>> _tweens;
};

}
