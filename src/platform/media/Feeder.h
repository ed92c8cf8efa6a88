#pragma once
#include "media/SampleStream.h"
#include <condition_variable>
#include <thread>

namespace media {

// A thread that decodes long clips while they play. It sleeps while there are none.
class Feeder {
public:
    Feeder();
    ~Feeder();
    void add(std::shared_ptr<SampleStream>); // it is dropped when nobody else holds it any more

private:
    void work();

    std::mutex _mutex;
    std::condition_variable _hasNews;
    std::vector<std::shared_ptr<SampleStream>> _streams;
    bool _isEnding = false;
    std::thread _thread;
};

}
