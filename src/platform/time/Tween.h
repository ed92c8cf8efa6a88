#pragma once
#include "base/Value.h"
#include "reflect/PropertyRef.h"
#include "time/Animation.h"
#include "time/Claim.h"
#include "time/Path.h"
#include <memory>
#include <optional>
#include <vector>

// One property of the target and where it goes: {"alpha", 0}, {"y", "-=20"}, {"color", 0xFF8800}.
struct Change {
    std::string property;
    Value to;
};

struct TweenSettings {
    double delay = 0;
    Ease ease = {};
    int repeat = 0;
    double repeatDelay = 0;
    bool yoyo = false, reversed = false, paused = false;
    bool immediateRender = true; // from-tweens show their start values when made
    std::optional<Path> path = {}; // moves x and y
    Callback<Animation&> onStart = {}, onUpdate = {}, onComplete = {}, onReverseComplete = {};
};

// What animation data say of one tween: settings by their names, everything else is a property of the target. The one border
// to data: callbacks never come from there.
struct TweenData {
    std::vector<Change> changes;
    TweenSettings settings;
    explicit TweenData(const Value&);
};

// Moves properties of one or more objects, by the names of their class descriptions. Numbers and colours glide; a flag
// becomes true at the start and false at the end, so "visible" fits a fade either way. Targets are held weakly: when they go,
// the tween runs on and ends in time.
class Tween : public Animation {
public:
    using Targets = std::vector<Object*>;

    static Ref<Tween> to(Object& target, double seconds, std::vector<Change> end, TweenSettings = {});
    static Ref<Tween> from(Object& target, double seconds, std::vector<Change> start, TweenSettings = {});
    static Ref<Tween> fromTo(
        Object& target, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings = {});
    static Ref<Tween> to(const Targets&, double seconds, std::vector<Change> end, TweenSettings = {});
    static Ref<Tween> from(const Targets&, double seconds, std::vector<Change> start, TweenSettings = {});
    static Ref<Tween> fromTo(
        const Targets&, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings = {});
    static Ref<Tween> number(double from, double to, double seconds, Callback<double> write, TweenSettings = {});
    static Ref<Tween> call(Callback<Animation&>); // a moment long; calls at its end in either direction

    void invalidate() override { _isRecorded = _hasStarted = false; }
    double duration() const override { return _seconds; }
    Ref<Animation> clone(Object* newTarget = nullptr) const override;

    Tween(std::span<Object* const> targets, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings&&);

private:
    friend class Animation;
    friend class Timeline;
    enum class Kind : uint8_t { Number, Flag, Color, Path };
    // One side of a movement as it was asked for: what the target has, a number, or so much more than the recorded start.
    struct Goal {
        enum : uint8_t { Present, Fixed, Offset } kind = Present;
        double number = 0;
        static std::optional<Goal> read(const Value*, Kind);
        double from(double base) const { return kind == Present ? base : kind == Fixed ? number : base + number; }
    };
    // What every frame needs of a property.
    struct Channel {
        PropertyRef property;
        double start = 0, end = 0; // recorded
        Kind kind;
        bool isOurs = false; // no later tween has taken it over
    };
    // And the rest.
    struct Record {
        size_t target;
        size_t key; // tells properties apart
        Goal startGoal, endGoal;
        double before = 0; // the first start
        Claim claim;
    };
    struct Target {
        Weak<Object> object;
        size_t channels; // so many
    };

    void enterContent(double into, Pass) override;
    double untilContentMoment(Pass) const override;
    bool moveContent(double seconds, bool backwards) override;
    Outcome settleContent(Pass) override;
    void resetContent(std::vector<Trace>&) override;
    void undo(size_t channel, bool alsoLost);
    bool isNoticed() const override;
    std::string label() const override;

    static Ref<Tween> start(
        std::span<Object* const>, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings);
    void addChannels(const Class&);
    void addChannel(const Class&, std::string_view property, Kind, const Value* start = nullptr, const Value* end = nullptr);
    template <class F> void forEachChannel(F);
    void record();
    Record& recordOf(const Channel& channel) { return _records[size_t(&channel - _channels.data())]; }
    void show(double progress);
    void follow(double progress); // the path

    double _seconds;
    Ease _ease;
    bool _showsStart; // from its making on
    bool _isRecorded = false;
    bool _hasStarted = false; // so the channels know what was there before
    int8_t _arrivedAt = 0; // its end: 1, its beginning: -1, or neither
    std::vector<Target> _targets;
    std::vector<Channel> _channels;
    std::vector<Record> _records; // of the channels
    std::unique_ptr<const Path> _path;
    double _from = 0, _to = 0;
    Callback<double> _write;
    std::vector<Change> _startChanges, _endChanges; // as asked for, for copies
};
