#pragma once
#include <functional>
#include <vector>

namespace house::holdem {

// The schedule of a table: the next step of the game, and errands beside it. It has no timer: run() does everything that is due,
// and steps of neighbours up to 1.5 seconds early, so that they keep their pace between two requests. Times are epoch
// milliseconds.
class Clock {
public:
    static constexpr double ahead = 1500;

    explicit Clock(double now)
        : _time(now)
    {
    }
    double time() const { return _time; } // everything up to this time has happened
    void moveTo(double time) { _time = std::max(_time, time); }

    using Act = std::function<void()>;
    void then(double seconds, Act); // replaces the next step
    void wait(double seconds, Act); // the same for a decision of a person: never done early
    void beside(double seconds, Act act) { _errands.push_back({_time + seconds * 1000, std::move(act)}); }
    void stop() { _step = {}; }
    bool isStill() const { return !_step.act; }
    bool awaitsPerson() const { return !isStill() && _isPersons; }

    // `isWatched` is asked before each step; if false, all that is left is done at once.
    void run(double now, const std::function<bool(double time)>& isWatched);
    void playOut(const std::function<bool()>& isPlaying); // does steps at once while the function returns true
    void finish(); // does everything at once

private:
    struct Due {
        double time = 0;
        Act act = {};
    };
    Due takeNext();

    Due _step;
    bool _isPersons = false;
    std::vector<Due> _errands;
    double _time;
};

}
