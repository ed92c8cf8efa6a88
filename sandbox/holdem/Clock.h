#pragma once
#include <functional>
#include <vector>

namespace house::holdem {

// What happens next at a table. There is no timer: whoever asks for something first lets everything happen that is due, and a
// little more, so that neighbours act at their own pace between two questions. Times are epoch milliseconds.
class Clock {
public:
    static constexpr double ahead = 1500;

    explicit Clock(double now)
        : _time(now)
    {
    }
    double time() const { return _time; } // up to which everything has happened
    void moveTo(double time) { _time = std::max(_time, time); }

    using Act = std::function<void()>;
    void then(double seconds, Act); // instead of what was next
    void wait(double seconds, Act); // the same for what a person must decide: never ahead of time
    void beside(double seconds, Act act) { _errands.push_back({_time + seconds * 1000, std::move(act)}); }
    void stop() { _step = {}; }
    bool isStill() const { return !_step.act; }

    // Before each step one may say that nobody looks: then it ends.
    void run(double now, const std::function<bool(double time)>& isWatched);
    void playOut(const std::function<bool()>& isPlaying); // in no time, as long as that is so
    void finish(); // all steps, in no time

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
