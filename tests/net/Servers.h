#pragma once
#include "net/Http.h"
#include "support/TestDevice.h"
#include <functional>
#include <httplib.h>
#include <thread>

// A server of the usual kind on this machine. It is asked with the host as the first part of the path: "/game.example/stats".
class Server : public httplib::Server {
public:
    Server();
    ~Server();
    void open(); // when all handlers are set
    int port = 0;

private:
    std::thread _thread;
};

// One that answers each connection with the given bytes, right or wrong, and hangs up.
class RawServer {
public:
    explicit RawServer(std::function<std::string(const std::string& request)> answer);
    ~RawServer();
    int port = 0;

private:
    void serve();
    std::function<std::string(const std::string&)> _answer;
    int _socket;
    std::thread _thread;
};

// A device whose network is real and whose clock is not: a frame lasts as long as it takes, and 1/60 s for the game.
class NetTest : public TestDevice {
protected:
    template <class F> bool waitUntil(F isDone)
    {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isDone() && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            kernel.frames(1);
        }
        return isDone();
    }
    // Until it goes, all requests reach the server on this port. Then no open connection keeps the server busy.
    struct Online {
        ~Online() { client.dispose(); }
        net::HttpClient& client;
    };
    [[nodiscard]] Online use(int port);
    Scope scope;
};
