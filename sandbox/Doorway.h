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

// Serves clients on this machine over HTTP, in a thread of its own, until it is destroyed. Requests are carried out one at a
// time.
class Doorway {
public:
    // port: 0 for any free one; throws Error if it is taken. keep: stores the guests, or returns false; called before a purchase
    // is confirmed, because the store forgets it then.
    Doorway(Casino&, int port, std::function<bool(Doorway&)> keep = {});
    ~Doorway();

    int port() const { return _port; }
    void alone(const std::function<void()>&); // calls the function while no request is carried out

private:
    struct Server;
    Reply answer(const Request&);
    void changePlan(std::string_view json, httplib::Response&);
    void trickle(const Reply&, httplib::Response&);
    bool waits(double seconds); // false when the server ends meanwhile

    Casino& _casino;
    const std::function<bool(Doorway&)> _keep;
    std::unique_ptr<Server> _server;
    int _port = 0;
    std::mutex _mutex; // guards the casino and the members below
    std::condition_variable _closing;
    bool _isClosing = false;
    size_t _printedFaults = 0;
    std::thread _thread;
};

}
