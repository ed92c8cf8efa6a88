#pragma once
#include "animations/Targets.h"
#include "time/Timeline.h"

namespace animations {

// What stands in a timeline: a movement, a call, a sound or a label.
class AnimationData : public Object {
public:
    virtual bool stopCurrent() const { return true; } // for whoever plays it: the others end first

    // One run of a timeline in the making.
    struct Building {
        const Targets& targets;
        const Evaluator& evaluator;
        const TargetNames& timelineTarget; // of calls that name none
    };
    virtual Ref<Animation> build(const Building&) const = 0; // none when it takes no part
};

// Calls an operation of a control, or sets one of its properties: {"function": "setContext", "target": "box", "params": [...]}.
// Controls that have neither "play" nor "stop" start and stop all that is animated in them.
class AnimationFunction : public AnimationData {
public:
    AnimationFunction(const Value& entry, const Evaluator&);
    Ref<Animation> build(const Building&) const override;

private:
    std::vector<Value> workOut(const Evaluator&) const;
    void call(const std::vector<Object*>& targets, bool isList, const std::vector<Value>& params) const;
    bool callOne(Object&, const std::vector<Value>& params) const; // false: it knows no such thing
    bool start(Object&, const std::vector<Value>& params) const; // or stops

    const TargetNames _target;
    const std::string _function;
    const double _delay;
    const std::vector<Value> _params;
    const bool _isEarly; // its parameters are those of the timeline's making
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

// Names a moment; nobody goes there yet.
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
