#pragma once
#include "base/Value.h"
#include "time/Timeline.h"
#include <functional>
#include <vector>

namespace animations {

// A movement as layouts describe it, made anew for each object that it moves.
class AnimationTween : public Object {
public:
    explicit AnimationTween(const Value& definition); // Error for one that names no kind of movement

    // Of the object itself. "[10,20]" is another number each time.
    Ref<Animation> createTween(Object& target) const
    {
        return createTween([&](const std::string&) { return &target; });
    }
    // Of those whom its names mean; no name stands for whoever plays it. None when nobody is there to be moved.
    using FindTarget = std::function<Object*(const std::string& name)>;
    Ref<Animation> createTween(const FindTarget&) const;

private:
    Ref<Animation> createTween(const ::Tween::Targets&) const;

    enum class Kind : uint8_t { Tween, Timeline };

    Kind _kind;
    double _duration = 1, _stagger = 0, _timeScale = 1;
    Value _position = "+=0";
    ::Timeline::Align _align = ::Timeline::Normal;
    Value _settings, _from, _to;
    std::vector<std::string> _targets;
    std::vector<Ref<const AnimationTween>> _tweens;
};

}
