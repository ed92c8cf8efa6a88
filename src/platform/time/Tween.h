#pragma once
#include "base/Value.h"
#include "reflect/PropertyRef.h"
#include "time/Animation.h"
#include "time/Claim.h"
#include "time/Path.h"
#include <memory>
#include <optional>
#include <vector>

// A property of the target and its new value: {"alpha", 0}, {"y", "-=20"}, {"color", 0xFF8800}.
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
    bool immediateRender = true; // tweens with start values apply them when they are created
    bool isClock = false; // shows the time since its creation, also if the game stood still meanwhile
    std::optional<Path> path = {}; // moves x and y
    Callback<Animation&> onStart = {}, onUpdate = {}, onComplete = {}, onReverseComplete = {};
};

// Reads a tween from animation data: known keys are settings, all others are properties of the target. Data can't give callbacks.
struct TweenData {
    std::vector<Change> changes;
    TweenSettings settings;
    explicit TweenData(const Value&);
};

// Changes properties of one or more objects, by the names in their class descriptions. Numbers and colours change gradually. A
// flag is true during the tween if its start or end value is true, so that "visible" works for fading in and out. Targets are
// held weakly: without them the tween still runs and ends in time.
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
    static Ref<Tween> call(Callback<Animation&>); // lasts a moment; the callback runs at its end, in both directions

    void invalidate() override { _isRecorded = _hasStarted = false; }
    double duration() const override { return _seconds; }
    Ref<Animation> clone(Object* newTarget = nullptr) const override;

    Tween(std::span<Object* const> targets, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings&&);

private:
    friend class Animation;
    friend class Timeline;
    enum class Kind : uint8_t { Number, Flag, Color, Path };
    // A start or end value as it was given: the target's present value, a number, or an offset.
    struct Goal {
        enum : uint8_t { Present, Fixed, Offset } kind = Present;
        double number = 0;
        static std::optional<Goal> read(const Value*, Kind);
        double from(double base) const { return kind == Present ? base : kind == Fixed ? number : base + number; }
    };
    // The data of a property that each frame needs.
    struct Channel {
        PropertyRef property;
        double start = 0, end = 0; // recorded
        Kind kind;
        bool isOurs = false; // false when a later tween has taken the property over
    };
    // The other data of a property.
    struct Record {
        size_t target;
        size_t key; // hash of the property's name
        Goal startGoal, endGoal;
        double before = 0; // the value before the first start
        Claim claim;
    };
    struct Target {
        Weak<Object> object;
        size_t channels; // number of its channels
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
    void follow(double progress); // moves along the path

    double _seconds;
    Ease _ease;
    bool _showsStart; // applies the start values when it is created
    double _since; // for a clock: its creation
    bool _isRecorded = false;
    bool _hasStarted = false; // Record::before is known
    int8_t _arrivedAt = 0; // 1: it has shown its end, -1: its beginning, 0: neither
    std::vector<Target> _targets;
    std::vector<Channel> _channels;
    std::vector<Record> _records; // one for each channel
    std::unique_ptr<const Path> _path;
    double _from = 0, _to = 0;
    Callback<double> _write;
    std::vector<Change> _startChanges, _endChanges; // as given, for clone()
};
