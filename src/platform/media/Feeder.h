#pragma once
#include "media/SampleStream.h"
#include <condition_variable>
#include <thread>

namespace media {

// The thread that decodes the long clips while they play. Sleeps while there are none.
class Feeder {
public:
    Feeder();
    ~Feeder();
    void add(std::shared_ptr<SampleStream>); // left alone once nobody else holds it

private:
    void work();

    std::mutex _mutex;
    std::condition_variable _hasNews;
    std::vector<std::shared_ptr<SampleStream>> _streams;
    bool _isEnding = false;
    std::thread _thread;
};

}
