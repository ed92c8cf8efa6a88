#pragma once
#include "time/Tween.h"

// Plays several animations, each at its own place in time. The timeline ends with the last of them. Animations behind an endless
// one are only played by complete().
class Timeline : public Animation {
public:
    enum Align { Normal, Sequence, Start };

    // Runs from its creation. An empty timeline completes in its first frame, so create it paused if its children come later.
    static Ref<Timeline> make(TweenSettings = {}); // delay, repeat, callbacks...

    // A child starts at its place plus its own delay, but not before the timeline. If it is running already, that run is ended.
    Timeline& append(Ref<Animation>, double offset = 0); // at the end; -0.7 overlaps
    Timeline& appendTogether(std::vector<Ref<Animation>>, double offset = 0);
    Timeline& insert(Ref<Animation>, double at);
    Timeline& call(Callback<Animation&>, double at);
    Timeline& hold(double seconds); // adds a pause at the end
    // Position: seconds, or "+=n" and "-=n" relative to the present end. Sequence: each child starts at the end of the one
    // before. Start: all start together, without their delays. Stagger: seconds between one child and the next.
    Timeline& place(std::vector<Ref<Animation>>, const Value& position, Align, double stagger);
    void clear(); // removes the children, leaves their targets as they are and goes to time 0; settings stay

    const std::vector<Ref<Animation>>& children() const { return _children; } // in order of adding
    double duration() const override;
    Ref<Animation> clone(Object* newTarget = nullptr) const override;

    explicit Timeline(TweenSettings&&);

private:
    friend class Animation;
    struct Slot {
        double at;
        bool hasDelay; // the child's own delay is added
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
    double _silence = 0; // the timeline lasts at least until here
    double _place = 0;
    // The next event, calculated anew at each event.
    std::vector<uint32_t> _order; // indices of the children, in order of their starts
    std::vector<Animation*> _active;
    double _edge = 0;
    bool _isMeasured = false;
    bool _isSettled = false;
    bool _isBackwards = false;
};
