#pragma once
#include "animations/Targets.h"
#include "time/Timeline.h"

namespace animations {

// An entry of a timeline: a movement, a call, a sound or a label.
class AnimationData : public Object {
public:
    virtual bool stopCurrent() const { return true; } // whether other animations end before this one is played

    // The context in which a timeline is built.
    struct Building {
        const Targets& targets;
        const Evaluator& evaluator;
        const TargetNames& timelineTarget; // for calls that don't name a target
    };
    virtual Ref<Animation> build(const Building&) const = 0; // null if the entry has no part in this run
};

// Calls an operation of a control, or sets one of its properties: {"function": "setContext", "target": "box", "params": [...]}.
// For controls without "play" and "stop", these functions start and stop all animations in them.
class AnimationFunction : public AnimationData {
public:
    AnimationFunction(const Value& entry, const Evaluator&);
    Ref<Animation> build(const Building&) const override;

private:
    std::vector<Value> workOut(const Evaluator&) const;
    void call(const std::vector<Object*>& targets, bool isList, const std::vector<Value>& params) const;
    bool callOne(Object&, const std::vector<Value>& params) const; // false if the object has no such function or property
    bool start(Object&, const std::vector<Value>& params) const; // or stops

    const TargetNames _target;
    const std::string _function;
    const double _delay;
    const std::vector<Value> _params;
    const bool _isEarly; // the parameters are evaluated when the timeline is built
    const Evaluator _evaluator;
};

// Plays a sound of a view: {"soundManagerId": "LobbyView", "soundId": "coins"}.
class AnimationSound : public AnimationData {
public:
    explicit AnimationSound(const Value& entry);
    Ref<Animation> build(const Building&) const override;

private:
    const std::string _soundManagerId, _soundId;
    const double _delay;
};

// Names a moment of a timeline. It has no effect.
class AnimationLabel : public AnimationData {
public:
    explicit AnimationLabel(const Value& entry)
        : name(entry["label"].toText())
        , time(entry["time"].toNumber())
    {
    }
    Ref<Animation> build(const Building&) const override { return nullptr; }

    const std::string name;
    const double time;
};

}
