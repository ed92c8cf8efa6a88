#pragma once
#include "time/Turns.h"
#include "time/Workers.h"

class Time;

struct Frame {
    uint64_t number;
    double now; // seconds since the start
    double elapsed; // seconds since the last frame: at most 0.25, and 0 in the first frame and the first after a rest
};

// Nothing is drawn while somebody holds one of these; all else goes on.
class DrawingPause {
    friend class MainLoop;
    explicit DrawingPause(Shared<Counted> pauses)
        : _pauses(std::move(pauses))
    {
    }
    Shared<Counted> _pauses;
};

// One thread runs the game, frame by frame, and every frame in the same order.
class MainLoop {
public:
    enum Step {
        Input, // life cycle, touches, keys
        Results, // whatever ended or was answered elsewhere
        Timers,
        Advance, // "enterFrame" and all who move by themselves
        Clocks, // the main clock, then the tweens
        Validate,
        Draw,
        End // frees what was released
    };

    explicit MainLoop(const Time&);
    ~MainLoop();
    MainLoop(const MainLoop&) = delete;
    MainLoop& operator=(const MainLoop&) = delete;

    // Listeners of a step run in order of adding. What one throws is reported, the others still run.
    void on(Step, Callback<const Frame&>);

    // The job runs on a worker and touches nothing of the game; `done` takes its result in a later Results. The job runs to its
    // end even when nobody waits any more. What it throws is reported, and `done` is not called.
    template <class F> void work(F job, typename JobOf<F>::Answer::Done done)
    {
        start(std::make_shared<JobOf<F>>(std::move(job), std::move(done)));
    }
    void post(std::function<void()>); // from any thread; runs in Results

    [[nodiscard]] DrawingPause pauseDrawing() const { return DrawingPause(_pauses); }

    double frameRate = 60; // never more frames a second; counts from the next frame
    bool isResting = false; // in the background: only Input and Results run, four times a second
    int workers; // how many threads the first job starts; with none, jobs run in Results

    int run(); // until quit; gives the exit code
    void frame();
    void quit(int exitCode = 0) { _exitCode = exitCode; }

private:
    void start(std::shared_ptr<Job>);
    void runPosted();
    void runStep(Step, const Frame&);

    const Time& _time;
    Turns _steps[End + 1];
    const Shared<Counted> _pauses;
    uint64_t _frames = 0;
    std::optional<double> _lastFrame; // none in the first frame and after a rest
    std::optional<int> _exitCode;

    std::mutex _mutex;
    std::vector<std::function<void()>> _posted; // guarded by the mutex
    std::vector<std::function<void()>> _running;
    std::unique_ptr<Workers> _workers; // goes first: its jobs still post
};
