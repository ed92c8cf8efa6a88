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

// One connection of a server that says whatever the test wants, right or wrong.
class Guest {
public:
    explicit Guest(int socket)
        : _socket(socket)
    {
    }
    std::string request(); // with its body; empty when the guest hangs up
    std::string bytes(size_t count);
    void say(std::string_view) const;

private:
    bool hear(); // more than before
    int _socket;
    std::string _heard;
};

// Serves one guest after the other, and hangs up when the function ends.
class RawServer {
public:
    explicit RawServer(std::function<void(Guest&)> serve);
    ~RawServer();
    int port = 0;

private:
    void run();
    std::function<void(Guest&)> _serve;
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
