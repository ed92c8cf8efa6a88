#pragma once
#include "animations/AnimationData.h"

namespace animations {

// A movement or timeline as layouts and specs describe it. The description is read once, with its duration, position, stagger
// and time scale; targets, random numbers and other expressions are evaluated for each run.
class AnimationTween : public AnimationData {
public:
    explicit AnimationTween(const Value& definition, const Evaluator& = {}); // throws Error if the kind of movement is missing

    // Null if there is no target. "[10,20]" is a new random number for each run, "(chips * 2)" is evaluated by the evaluator.
    Ref<Animation> createTween(const Targets& = {}, const Vars& = {}, const Evaluator& = {}) const;

    // What it moves: the given names instead of its own ones, or without any names the targets themselves.
    std::vector<Object*> getTarget(const Targets& targets, const Value& names = {}) const
    {
        return targets.find(names.isNone() ? _target : TargetNames(names));
    }
    const std::string& name() const { return _name; } // as its description says; it is played by its key
    bool stopCurrent() const override { return _stopCurrent; }
    void setStopCurrent(bool stops) { _stopCurrent = stops; }
    Ref<Animation> build(const Building&) const override;

private:
    enum class Kind : uint8_t { Tween, Timeline };

    void add(const Value& child, const Evaluator&);
    bool addEntry(const Value& child, const Evaluator&);
    Ref<Animation> createMovement(const Targets&, const Vars&, const Evaluator&) const;
    Ref<Animation> createTimeline(const Targets&, const Vars&, const Evaluator&) const;

    Kind _kind;
    std::string _name;
    double _duration, _stagger, _timeScale;
    Value _position;
    ::Timeline::Align _align;
    bool _stopCurrent;
    Value _data, _from, _to; // settings, including "from" and "to"
    TargetNames _target;
    std::vector<Ref<const AnimationData>> _tweens;
};

}
