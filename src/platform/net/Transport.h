#pragma once
#include "net/Address.h"
#include "net/Http.h"
#include <atomic>
#include <mutex>

namespace net {

// What goes out, header by header.
struct WireRequest {
    std::string method;
    Address address; // as the game knows it
    std::vector<Header> headers;
    Bytes body;
    size_t maxBytes; // with more than this the answer may end
};

// Brings requests to a server and its answers back. Forms, limits, redirects and the order of events are HttpClient's, so they
// are the same with every transport.
class Transport {
public:
    virtual ~Transport() = default;
    virtual void start(int call, WireRequest) = 0;
    virtual void close(int call) = 0;
    virtual bool isSending() const { return false; } // there are posts that have not left yet

    // All that was told since the last time, in order, with at most one progress for each call.
    struct News {
        enum Kind { Head, Progress, End } kind;
        int call;
        HttpAnswer answer;
        uint64_t total = 0;
    };
    std::vector<News> takeNews();

protected:
    // For HttpClient, from any thread.
    void answered(int call, int status, std::vector<Header>, std::shared_ptr<const Inflow> = {});
    void loaded(int call, uint64_t bytes, uint64_t total); // total 0: unknown
    void ended(int call, HttpAnswer); // status and headers are known already

private:
    std::mutex _mutex;
    std::vector<News> _news; // guarded by the mutex
    std::atomic<bool> _hasNews = false; // most frames look no further
};

}
