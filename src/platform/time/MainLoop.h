#pragma once
#include "time/Turns.h"
#include "time/Workers.h"

class Time;

struct Frame {
    uint64_t number;
    double now; // seconds since the start
    double elapsed; // seconds since the last frame: at most 0.25, and 0 in the first frame and the first after a rest
};

// While one of these exists, nothing is drawn. Everything else goes on.
class DrawingPause {
    friend class MainLoop;
    explicit DrawingPause(Shared<Counted> pauses)
        : _pauses(std::move(pauses))
    {
    }
    Shared<Counted> _pauses;
};

// Runs the game on one thread, frame by frame, with the same order of steps in every frame.
class MainLoop {
public:
    enum Step {
        Input, // life cycle, touches, keys
        Results, // results of jobs, downloads and other threads
        Timers,
        Advance, // "enterFrame" events, and all that advances by itself
        Clocks, // the main clock, then the tweens
        Validate,
        Draw,
        End // frees released objects
    };

    explicit MainLoop(const Time&);
    ~MainLoop();
    MainLoop(const MainLoop&) = delete;
    MainLoop& operator=(const MainLoop&) = delete;

    // The listeners of a step run in the order in which they were added. Exceptions are reported and don't stop the others.
    void on(Step, Callback<const Frame&>);

    // Runs the job on a worker thread, where it must not touch anything of the game. `done` gets the result in a later Results
    // step. The job runs to its end even if `done` isn't wanted any more. If it throws, that is reported and `done` isn't called.
    template <class F> void work(F job, typename JobOf<F>::Answer::Done done)
    {
        start(std::make_shared<JobOf<F>>(std::move(job), std::move(done)));
    }
    void post(std::function<void()>); // may be called from any thread; the function runs in Results

    [[nodiscard]] DrawingPause pauseDrawing() const { return DrawingPause(_pauses); }

    double frameRate = 60; // most frames per second; a change applies from the next frame
    bool isResting = false; // in the background: only Input, Results and End run, four times a second
    int workers; // number of threads, which start with the first job; 0: jobs run in Results

    int run(); // returns the exit code after quit()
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
    std::optional<double> _lastFrame; // empty in the first frame and after a rest
    std::optional<int> _exitCode;

    std::mutex _mutex;
    std::vector<std::function<void()>> _posted; // guarded by the mutex
    std::vector<std::function<void()>> _running;
    std::unique_ptr<Workers> _workers; // destroyed first: its jobs still call post()
};
