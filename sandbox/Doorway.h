#pragma once
#include "Exchange.h"
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace httplib {
struct Response;
}

namespace house {

class Casino;

// Lets clients on this machine in, over HTTP, as long as it lives. The house works for one at a time, but many may wait.
class Doorway {
public:
    Doorway(Casino&, int port); // 0: a free one. Error when it is taken
    ~Doorway();

    int port() const { return _port; }
    void alone(const std::function<void()>&); // while nobody is served

private:
    struct Server;
    Reply answer(const Request&);
    void changePlan(std::string_view json, httplib::Response&);
    void trickle(const Reply&, httplib::Response&);
    bool waits(double seconds); // false when the house closes

    Casino& _casino;
    std::unique_ptr<Server> _server;
    int _port = 0;
    std::mutex _mutex; // of the casino and of what stands below
    std::condition_variable _closing;
    bool _isClosing = false;
    size_t _printedFaults = 0;
    std::thread _thread;
};

}
