#pragma once
#include "time/Tween.h"

// Plays others, each in its place. Its length is the end of the last one; behind an endless one nothing plays until complete().
class Timeline : public Animation {
public:
    enum Align { Normal, Sequence, Start };

    // Runs from its creation. An empty one completes in its first frame, so make reusable ones paused.
    static Ref<Timeline> make(TweenSettings = {}); // delay, repeat, callbacks...

    // Each child waits its own delay from its place on. One that runs already leaves the clock.
    Timeline& append(Ref<Animation>, double offset = 0); // at the end; -0.7 overlaps
    Timeline& appendTogether(std::vector<Ref<Animation>>, double offset = 0);
    Timeline& insert(Ref<Animation>, double at);
    Timeline& call(Callback<Animation&>, double at);
    Timeline& hold(double seconds); // silence at the end
    // Position: seconds, or "+=n" and "-=n" from the present end. Sequence: each at the end of the one before. Start: all
    // together, their delays dropped. Each child comes so many seconds of stagger after the one before.
    Timeline& place(std::vector<Ref<Animation>>, const Value& position, Align, double stagger);
    void clear(); // children out, targets as they stand, time 0; settings stay

    const std::vector<Ref<Animation>>& children() const { return _children; } // in order of adding
    double duration() const override;
    Ref<Animation> clone(Object* newTarget = nullptr) const override;

    explicit Timeline(TweenSettings&&);

private:
    friend class Animation;
    struct Slot {
        double at;
        bool hasDelay; // the child's own one counts
        double start = 0, end = 0; // as measured for the present cycle
    };

    void disposing() override;
    void enterContent(double into, Pass) override;
    double untilContentMoment(Pass) const override;
    bool moveContent(double seconds, bool backwards) override;
    Outcome settleContent(Pass) override;
    void resetContent(std::vector<Trace>&) override;
    std::span<const Ref<Animation>> parts() const override { return _children; }
    bool isNoticed() const override;
    std::string label() const override;

    void add(Ref<Animation>, double at, bool hasDelay = true);
    void remove(Animation&);
    double startOf(size_t child) const;
    double endOf(size_t child) const;
    void measure();
    void change();
    void unsettle() { _isSettled = false; }
    void runThrough();
    bool isPlayingBackwards() const { return _isBackwards; }
    bool isAtBeginning() const { return _place <= sameMoment; }

    std::vector<Ref<Animation>> _children;
    std::vector<Slot> _slots;
    double _silence = 0; // until here at least
    double _place = 0;
    // What happens next, found anew at every moment.
    std::vector<uint32_t> _order; // of the children: by their starts, then as they were added
    std::vector<Animation*> _active;
    double _edge = 0;
    bool _isMeasured = false;
    bool _isSettled = false;
    bool _isBackwards = false;
};
