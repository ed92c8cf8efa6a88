#pragma once
#include "animations/AnimationData.h"

namespace animations {

// A movement or a timeline as layouts and specs describe it. Read once, and made anew for each run: with its targets, chances
// and expressions of that moment.
class AnimationTween : public AnimationData {
public:
    explicit AnimationTween(const Value& definition, const Evaluator& = {}); // Error for one that names no kind of movement

    // None when nobody is there to be moved. "[10,20]" is another number each time, "(chips * 2)" the evaluator's.
    Ref<Animation> createTween(const Targets& = {}, const Vars& = {}, const Evaluator& = {}) const;

    bool stopCurrent() const override { return _stopCurrent; }
    Ref<Animation> build(const Building&) const override;

private:
    enum class Kind : uint8_t { Tween, Timeline };

    void add(const Value& child, const Evaluator&);
    bool addEntry(const Value& child, const Evaluator&);
    Ref<Animation> createMovement(const Targets&, const Vars&, const Evaluator&) const;
    Ref<Animation> createTimeline(const Targets&, const Vars&, const Evaluator&) const;

    Kind _kind;
    double _duration, _stagger, _timeScale;
    Value _position;
    ::Timeline::Align _align;
    bool _stopCurrent;
    Value _data, _from, _to; // settings, with from and to in one of these
    TargetNames _target;
    std::vector<Ref<const AnimationData>> _tweens;
};

}
