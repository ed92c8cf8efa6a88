#pragma once
#include "time/Animation.h"
#include <vector>

// Holds what runs, and moves it in every frame after all clocks. It is no item of the main clock, because that one may be
// emptied. A frame is cut wherever something starts, ends or turns, so events come in order of time.
class Animator {
public:
    Animator();
    ~Animator();
    Animator(const Animator&) = delete;
    Animator& operator=(const Animator&) = delete;
    static Animator& current();

    void openFrame(); // just before the clocks advance; what starts from here on waits for the next frame
    void advance(double seconds);

private:
    friend class Animation;

    struct Seat {
        Ref<Animation> animation; // none: it left
        double next = 0; // when something happens to it, in seconds of the frame
        double timeScale = 1; // that this counts on
        bool reversed = false;
        bool isForThisFrame = false; // and in the next one it must be asked again
        double reached = 0; // so many seconds of the frame
        int moments = 0;
    };
    struct Moment {
        double at; // seconds of the frame
        size_t seat;
        // The first one on top; at one moment they come in order of their starts.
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
    static inline bool isForThisFrame = false; // what an animation said of its next moment holds no longer
    std::vector<Seat> _seats; // in order of their starts
    std::vector<Moment> _moments; // of this frame
    size_t _due = 0; // so many take part in this frame
    double _now = 0; // seconds of the frame
    bool _isFrameOpen = false;
    bool _hasGaps = false;
};
