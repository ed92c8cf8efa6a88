#pragma once
#include "base/Callback.h"
#include <condition_variable>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <variant>
#include <vector>

// Work for another thread, with a result for the game. It is created, finished and destroyed on the game's thread.
class Job {
public:
    virtual ~Job() = default;
    void run(); // on any thread
    void finish(); // passes the result to the callback, or reports the error

protected:
    virtual void work() = 0;
    virtual void answer() = 0;

private:
    std::exception_ptr _error;
};

template <class Result> struct AnswerWith {
    using Done = Callback<Result>;
    using Kept = Result;
};
template <> struct AnswerWith<void> {
    using Done = Callback<>;
    using Kept = std::monostate;
};

template <class F> class JobOf final : public Job {
public:
    using Answer = AnswerWith<std::invoke_result_t<F&>>;

    JobOf(F function, Answer::Done done)
        : _function(std::move(function))
        , _done(std::move(done))
    {
    }

private:
    void work() override
    {
        if constexpr (std::is_void_v<std::invoke_result_t<F&>>)
            _function();
        else
            _result.emplace(_function());
    }
    void answer() override
    {
        if constexpr (std::is_void_v<std::invoke_result_t<F&>>)
            _done();
        else
            _done(std::move(*_result));
    }

    F _function;
    Answer::Done _done;
    std::optional<typename Answer::Kept> _result;
};

// A few threads that work through a queue of tasks. The destructor waits until all tasks are done.
class Workers {
public:
    explicit Workers(int threads);
    ~Workers();
    void add(std::function<void()>);

private:
    void work();

    std::mutex _mutex;
    std::condition_variable _hasNews;
    std::deque<std::function<void()>> _tasks;
    bool _isEnding = false;
    std::vector<std::thread> _threads;
};
