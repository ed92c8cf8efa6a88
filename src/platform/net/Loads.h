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

// One file, or several whose contents keep the order given: https addresses and the game's own files ("app:/...", "cache:/...").
class Load : public Scoped {
public:
    explicit Load(std::vector<std::string> addresses);

    bool bypassCaches = false;
    void start(); // at once, outside the queue (a retry); what came before is forgotten
    void cancel(); // waits again, for a start or a queue

    LoadState state() const { return _state; }
    const std::vector<std::string>& addresses() const { return _addresses; }
    const std::vector<Bytes>& contents() const { return _contents; }
    const std::shared_ptr<const Inflow>& coming() const { return _coming; } // the first file, if its size is known
    uint64_t bytesLoaded() const; // of all its files
    uint64_t bytesTotal() const; // as far as known
    double seconds() const; // since the first byte was asked for
    int httpStatus() const { return _httpStatus; } // the last one that came; 0 for files
    const std::string& failedAddress() const { return _failedAddress; }
    const std::string& errorText() const { return _errorText; }

    Signal<int, const std::vector<Header>&> answered; // of each file before its body; cancelling here stops the body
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
    Weak<LoadQueue> _queue; // where it waits or loads
};

// The one queue for files: eight at a time for each host and priority, in order of adding. A normal load stops the low ones that
// run; they begin again, first in their line, as soon as no normal load waits. A failure never stops a line.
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

    void leave(Load&); // complete, failed, cancelled, disposed of, or started by others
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
