#pragma once
#include "net/Http.h"
#include "support/TestDevice.h"
#include <functional>
#include <httplib.h>
#include <thread>

// An HTTP server on this machine. The client sends the host as the first part of the path: "/game.example/stats".
class Server : public httplib::Server {
public:
    Server();
    ~Server();
    void open(); // call it after setting all handlers
    int port = 0;

private:
    std::thread _thread;
};

// A connection of a RawServer, whose test decides every byte.
class Guest {
public:
    explicit Guest(int socket)
        : _socket(socket)
    {
    }
    std::string request(); // with its body; empty when the client has disconnected
    std::string bytes(size_t count);
    void say(std::string_view) const;

private:
    bool hear(); // reads more bytes
    int _socket;
    std::string _heard;
};

// Serves one connection after the other, and closes each when the function returns.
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

// A device with a real network. Frames last 1/60 s for the game, whatever time they take.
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
    // While it exists, all requests go to the server on this port. Its destructor closes the connections, so that the server can
    // end.
    struct Online {
        ~Online() { client.dispose(); }
        net::HttpClient& client;
    };
    [[nodiscard]] Online use(int port);
    Scope scope;
};
