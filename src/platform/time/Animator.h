#pragma once
#include "time/Animation.h"
#include <vector>

// Keeps the running animations and advances them in each frame, after all clocks. It isn't an item of the main clock, because
// that one may be cleared. A frame is split wherever an animation starts, ends or turns, so that callbacks run in order of time.
class Animator {
public:
    Animator();
    ~Animator();
    Animator(const Animator&) = delete;
    Animator& operator=(const Animator&) = delete;
    static Animator& current();

    void openFrame(); // call this just before the clocks advance; animations that start later wait for the next frame
    void advance(double seconds);

private:
    friend class Animation;

    struct Seat {
        Ref<Animation> animation; // null after it has left
        double next = 0; // its next event, in seconds of the frame
        double timeScale = 1; // the value for which `next` was calculated
        bool reversed = false;
        bool isForThisFrame = false; // `next` must be calculated anew in the next frame
        double reached = 0; // how many seconds of the frame it has advanced
        int moments = 0;
    };
    struct Moment {
        double at; // seconds of the frame
        size_t seat;
        // For a heap with the earliest moment on top. Simultaneous ones come in order of their starts.
        bool operator<(const Moment& other) const { return order() > other.order(); }
        std::pair<double, size_t> order() const;
    };

    static uint64_t frame() { return frames; }
    void join(Animation&);
    void leave(Animation&);
    void catchUp(size_t seat);
    void lookAnew(size_t seat) { _seats[seat].next = 0; }
    void expect(size_t seat, double seconds);
    void play(size_t seat, double until, bool isMoment);
    void compact();

    static inline uint64_t frames = 1;
    static inline bool isForThisFrame = false; // set by an animation whose next event must be calculated anew in the next frame
    std::vector<Seat> _seats; // in order of their starts
    std::vector<Moment> _moments; // of this frame, as a heap
    size_t _due = 0; // number of seats that take part in this frame
    double _now = 0; // seconds of the frame
    bool _isFrameOpen = false;
    bool _hasGaps = false;
};
