#include "time/Workers.h"
#include "base/Error.h"

void Job::run()
{
    try {
        work();
    } catch (...) {
        _error = std::current_exception();
    }
}

void Job::finish()
{
    if (_error)
        report(_error, "a job");
    else
        answer();
}

Workers::Workers(int threads)
{
    for (int i = 0; i < threads; ++i)
        _threads.emplace_back([this] { work(); });
}

Workers::~Workers()
{
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _hasNews.notify_all();
    for (std::thread& thread : _threads)
        thread.join();
}

void Workers::add(std::function<void()> task)
{
    {
        std::lock_guard lock(_mutex);
        _tasks.push_back(std::move(task));
    }
    _hasNews.notify_one();
}

void Workers::work()
{
    std::unique_lock lock(_mutex);
    while (true) {
        _hasNews.wait(lock, [this] { return _isEnding || !_tasks.empty(); });
        if (_tasks.empty())
            return;
        auto task = std::move(_tasks.front());
        _tasks.pop_front();
        lock.unlock();
        task();
        task = nullptr;
        lock.lock();
    }
}
