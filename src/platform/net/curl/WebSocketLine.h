#pragma once
#include "net/WebSocketFrames.h"
#include "net/curl/Handle.h"
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace net {

// One connection of a WebSocket, on a thread of its own.
class WebSocketLine {
public:
    WebSocketLine(std::string wire, std::string origin);
    ~WebSocketLine() { end(); }

    void send(std::string text);
    void close(); // after all is sent
    void end(); // closes at once and waits for the thread

    struct News {
        enum Kind { Opened, Received, Closed, Failed } kind;
        std::string text = {};
        int code = 0;
    };
    std::vector<News> takeNews(); // the last one is Closed or Failed

private:
    void run();
    News connect(); // Opened or Failed
    int talk(); // until the connection closes; returns the code
    int hear(websocket::Message);
    bool takeOrders();
    bool move();
    void tell(News);
    bool isLeaving();
    bool isEnding();

    const std::string _wire, _origin;

    std::mutex _mutex;
    std::deque<std::string> _texts; // these four are guarded by the mutex
    std::vector<News> _news;
    bool _isClosing = false, _isEnding = false;

    // Only used by the thread.
    const std::unique_ptr<CURLM, FreeMulti> _multi;
    const Handle _handle;
    std::string _in, _out;
    websocket::Reader _reader;
    std::thread _thread;
};

}
