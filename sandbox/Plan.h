#pragma once
#include "base/Value.h"
#include "slots/Wish.h"
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace house {

// An error that a request runs into on purpose, for tests.
struct Mishap {
    enum Kind {
        Status, // refused with an HTTP status
        Fail, // refused with a message and a code
        Bare, // not carried out; the answer has nothing but "OK"
        // Carried out, but the answer is lost or damaged.
        Silence,
        HangUp,
        Slow,
        Trickle, // sent slowly
        Cut, // sent slowly, and the connection ends halfway
        Html,
        Garbled,
        Short,
        Holes, // some members are missing or null
        // Carried out, and the answer also says:
        Reopened, // the player has opened the game elsewhere
        Release, // a new version of the server runs from now on
        Banned,
        TooOld, // the client is too old
        None // no error
    };

    std::string path; // the full path, or its beginning followed by "*"
    Kind kind = Status;
    int times = 1; // -1: until cleared
    int after = 0; // matching requests that still succeed before it begins
    int status = 500;
    double seconds = 5; // delay of Slow; duration of Trickle and Cut
    std::string message = "Too fast"; // of Fail
    Value code = {};

    // Reads {"path": "slots/*", "kind": "Silence", "times": 2}; throws DataError if it is invalid.
    static Mishap read(const Value&);
};

// An event or reward from a neighbour, so many seconds after a guest's login.
struct News {
    double after = 0;
    Value event, reward; // set one of them
    Value daily; // or a list of rewards: one for each day since the first login, in turn

    // {"after": 20, "event": {"_type": "DirectMessage", "sender": {"person": "901"}, "message": "Ahoy!"}}
    static News read(const Value&);
};

// What tests and developers have ordered: results of games, errors and news. They post it to /plan.
class Plan {
public:
    void mishap(Mishap mishap) { _mishaps.push_back(std::move(mishap)); }
    void clearMishaps() { _mishaps.clear(); }
    Mishap strike(std::string_view path); // the first one due for this request, or None

    void spin(Wish wish) { _spins.push_back(std::move(wish)); } // for the next spin at any machine; several are queued
    std::optional<Wish> nextSpin(); // none: the spin is random

    bool allowsCheats = false; // the client's cheats work

    // Ordered results of other games, queued by kind, such as the next "hand" of hold'em. Undefined: the result is random.
    void wish(std::string_view kind, Value wish) { _wishes[std::string(kind)].push_back(std::move(wish)); }
    Value next(std::string_view kind);

    // Each guest gets each once, "daily" ones once a day, and those about a place on a leaderboard whenever it changes.
    const std::vector<News>& news() const { return _news; }

    // Experiments to switch on at each login, such as "exp.keno.on".
    const std::vector<std::string>& tags() const { return _tags; }

    // Reads {"mishaps": [...], "spins": [...], "news": [...], "tags": [...], "cheats": true}. Without "mishaps" all errors are
    // removed.
    void read(const Value&);

private:
    std::vector<News> _news;
    std::vector<std::string> _tags;
    std::vector<Mishap> _mishaps;
    std::deque<Wish> _spins;
    std::map<std::string, std::deque<Value>, std::less<>> _wishes;
};

}
