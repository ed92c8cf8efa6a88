#pragma once
#include "net/Address.h"
#include "net/Http.h"
#include <atomic>
#include <mutex>

namespace net {

// A request with exactly the headers that are sent.
struct WireRequest {
    std::string method;
    Address address; // not yet replaced by AddressBook::wire()
    std::vector<Header> headers;
    Bytes body;
    size_t maxBytes; // a larger answer may be aborted
};

// Sends requests and receives the answers. Forms, limits, redirects and the order of events are handled by HttpClient, so that
// they are the same with every transport.
class Transport {
public:
    virtual ~Transport() = default;
    virtual void start(int call, WireRequest) = 0;
    virtual void close(int call) = 0;
    virtual bool isSending() const { return false; } // true while a POST request hasn't been sent completely

    // All news since the last call, in order, with at most one Progress for each call.
    struct News {
        enum Kind { Head, Progress, End } kind;
        int call;
        HttpAnswer answer;
        uint64_t total = 0;
    };
    std::vector<News> takeNews();

protected:
    // Subclasses pass their news to HttpClient with these, from any thread.
    void answered(int call, int status, std::vector<Header>, std::shared_ptr<const Inflow> = {});
    void loaded(int call, uint64_t bytes, uint64_t total); // total 0: unknown
    void ended(int call, HttpAnswer); // status and headers come from answered()

private:
    std::mutex _mutex;
    std::vector<News> _news; // guarded by the mutex
    std::atomic<bool> _hasNews = false; // avoids the lock in most frames
};

}
