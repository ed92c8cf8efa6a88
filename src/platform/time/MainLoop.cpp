#include "time/MainLoop.h"
#include "base/Error.h"
#include "time/Time.h"
#include <algorithm>

namespace {

constexpr double longestFrame = 0.25;
constexpr double restingFrame = 0.25;
constexpr const char* stepNames[]
    = {"input", "results", "timers", "advance", "clocks", "validation", "drawing", "the frame's end"};

class StepListener final : public Turn {
public:
    explicit StepListener(Callback<const Frame&> function)
        : Turn(Waiting::Listener)
        , _function(std::move(function))
    {
    }
    void call(const Frame& frame) const { _function(frame); }

private:
    void forget() override { _function = {}; }
    Callback<const Frame&> _function;
};

}

MainLoop::MainLoop(const Time& time)
    : workers(std::clamp(int(std::thread::hardware_concurrency()) - 1, 1, 4))
    , _time(time)
    , _pauses(new Counted)
{
}

MainLoop::~MainLoop() = default;

void MainLoop::on(Step step, Callback<const Frame&> function)
{
    if (!function)
        return;
    Shared<Turn> listener(new StepListener(function));
    listener->join(function.era());
    _steps[step].add(*listener);
}

void MainLoop::start(std::shared_ptr<Job> job)
{
    if (workers <= 0)
        return post([job] {
            job->run();
            job->finish();
        });
    if (!_workers)
        _workers = std::make_unique<Workers>(workers);
    // The whole job is posted back, so that everything it holds is destroyed on the game's thread.
    _workers->add([this, job = std::move(job)]() mutable {
        job->run();
        post([job = std::move(job)] { job->finish(); });
    });
}

void MainLoop::post(std::function<void()> function)
{
    std::lock_guard lock(_mutex);
    _posted.push_back(std::move(function));
}

int MainLoop::run()
{
    double next = _time.now();
    while (!_exitCode) {
        frame();
        next += isResting ? restingFrame : 1 / std::max(frameRate, 1.0);
        double now = _time.now();
        if (next > now)
            std::this_thread::sleep_for(std::chrono::duration<double>(next - now));
        else
            next = now;
    }
    return *std::exchange(_exitCode, std::nullopt);
}

void MainLoop::frame()
{
    double now = _time.now();
    const Frame frame{++_frames, now, _lastFrame ? std::clamp(now - *_lastFrame, 0.0, longestFrame) : 0};
    _lastFrame = now;
    runStep(Input, frame);
    runPosted();
    runStep(Results, frame);
    if (isResting) {
        _lastFrame.reset();
    } else {
        for (Step step : {Timers, Advance, Clocks, Validate})
            runStep(step, frame);
        if (_pauses->holders() == 1)
            runStep(Draw, frame);
    }
    runStep(End, frame);
}

void MainLoop::runPosted()
{
    {
        std::lock_guard lock(_mutex);
        _running.swap(_posted);
    }
    for (auto& function : _running) {
        try {
            std::exchange(function, nullptr)();
        } catch (...) {
            report(std::current_exception(), stepNames[Results]);
        }
    }
    _running.clear();
}

void MainLoop::runStep(Step step, const Frame& frame)
{
    _steps[step].each<StepListener>([&](StepListener& listener) {
        try {
            listener.call(frame);
        } catch (...) {
            report(std::current_exception(), stepNames[step]);
        }
    });
}
