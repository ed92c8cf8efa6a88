#pragma once
#include "base/Inflow.h"
#include "net/Forward.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <map>

namespace net {

enum class LoadState { Waiting, Loading, Complete, Failed };
enum class Priority { Normal, Low };

// Loads one file, or several whose contents keep the given order. Addresses are https, or local ones like "cache:/...".
class Load : public Scoped {
public:
    explicit Load(std::vector<std::string> addresses);

    bool bypassCaches = false;
    void start(); // loads at once, outside the queue (for a retry); drops earlier contents
    void cancel(); // back to Waiting: it can be started or queued again

    LoadState state() const { return _state; }
    const std::vector<std::string>& addresses() const { return _addresses; }
    const std::vector<Bytes>& contents() const { return _contents; }
    const std::shared_ptr<const Inflow>& coming() const { return _coming; } // the first file while it arrives; null: unknown size
    uint64_t bytesLoaded() const; // of all its files
    uint64_t bytesTotal() const; // as far as known
    double seconds() const; // that the load has taken so far
    int httpStatus() const { return _httpStatus; } // of the last answer; 0 for local files
    const std::string& failedAddress() const { return _failedAddress; }
    const std::string& errorText() const { return _errorText; }

    Signal<int, const std::vector<Header>&> answered; // status and headers of each file; a listener may cancel the load
    Signal<> progressed, completed, failed;

private:
    friend class LoadQueue;
    struct Progress {
        uint64_t loaded = 0, total = 0;
    };

    void begin();
    void ask(size_t place);
    void arrived(size_t place, Bytes);
    void fail(size_t place, std::string text);
    void forget();
    void stop(LoadState);
    void disposing() override;

    const std::vector<std::string> _addresses;
    std::vector<Bytes> _contents;
    std::shared_ptr<const Inflow> _coming;
    std::vector<Progress> _progress; // of each file
    size_t _missing = 0;
    LoadState _state = LoadState::Waiting;
    double _startedAt = 0, _seconds = 0;
    int _httpStatus = 0;
    std::string _failedAddress, _errorText;
    Weak<LoadQueue> _queue; // the queue in which it waits or loads
};

// The queue for all files. For each host and priority, eight loads run at a time, in the order in which they were added. A new
// normal load stops the running low ones. They begin again, before other low ones, as soon as no normal load is waiting. A
// failed load doesn't stop the queue.
class LoadQueue : public Scoped {
public:
    void add(Ref<Load>, Priority = Priority::Normal);
    // Of all loads since the queue was last empty.
    uint64_t bytesLoaded() const;
    uint64_t bytesTotal() const;

private:
    friend class Load;
    struct Line {
        std::deque<Ref<Load>> waiting;
        std::vector<Ref<Load>> running;
    };
    using Lines = std::map<std::string, Line>; // by host

    void leave(Load&); // the load is complete, failed, cancelled, disposed of, or was started outside the queue
    void comeNextFrame();
    void startWaiting(Lines&);
    void stopLowOnes();
    bool isEmpty() const;
    template <class F> uint64_t sum(F bytesOf) const;

    Lines _normal, _low;
    uint64_t _bytesDone = 0;
    bool _isComing = false;
};

}
