#include "media/Feeder.h"

namespace media {

namespace {
constexpr std::chrono::milliseconds pause{50}; // a tenth of the time that is decoded ahead
}

Feeder::Feeder()
    : _thread([this] { work(); })
{
}

Feeder::~Feeder()
{
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _hasNews.notify_one();
    _thread.join();
}

void Feeder::add(std::shared_ptr<SampleStream> stream)
{
    {
        std::lock_guard lock(_mutex);
        _streams.push_back(std::move(stream));
    }
    _hasNews.notify_one();
}

void Feeder::work()
{
    std::vector<std::shared_ptr<SampleStream>> filled;
    std::unique_lock lock(_mutex);
    while (!_isEnding) {
        std::erase_if(_streams, [](const auto& stream) { return stream.use_count() == 1 || stream->isComplete(); });
        if (_streams.empty()) {
            _hasNews.wait(lock);
            continue;
        }
        filled = _streams;
        lock.unlock();
        for (const auto& stream : filled)
            stream->fill();
        filled.clear();
        lock.lock();
        size_t count = _streams.size();
        _hasNews.wait_for(lock, pause, [&] { return _isEnding || _streams.size() != count; });
    }
}

}
