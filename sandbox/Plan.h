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

// Something that goes wrong on purpose.
struct Mishap {
    enum Kind {
        Status, // refused with an HTTP status
        Fail, // refused with a message and a code
        Bare, // not carried out, and answered with "OK" alone
        // Carried out, but the answer does not come through.
        Silence,
        HangUp,
        Slow,
        Trickle, // little by little
        Cut, // the same, and the line breaks in the middle
        Html,
        Garbled,
        Short,
        // Carried out, and the answer says more.
        Reopened, // the player has opened the game elsewhere
        Release, // a new version of the server runs from now on
        Banned,
        TooOld // this client is
    };

    std::string path; // whole, or its beginning with "*"
    Kind kind = Status;
    int times = 1; // -1: until cleared
    int after = 0; // requests that pass before it begins
    int status = 500;
    double seconds = 5; // of Slow, and until all of a Trickle is there
    std::string message = "Too fast"; // of Fail
    Value code = {};

    // {"path": "slots/*", "kind": "Silence", "times": 2}; DataError for what is none.
    static Mishap read(const Value&);
};

// What a guest hears of the neighbours, so many seconds after his login.
struct News {
    double after = 0;
    Value event, reward; // one of them; the reward waits for him too
    Value daily; // or rewards: one on each day, in turn

    // {"after": 20, "event": {"_type": "DirectMessage", "sender": {"person": "901"}, "message": "Ahoy!"}}
    static News read(const Value&);
};

// What comes next, as tests and people wish it.
class Plan {
public:
    void mishap(Mishap mishap) { _mishaps.push_back(std::move(mishap)); }
    void clearMishaps() { _mishaps.clear(); }
    std::optional<Mishap> strike(std::string_view path); // the first that is due for this request

    void spin(Wish wish) { _spins.push_back(std::move(wish)); } // the next one at any machine; further ones queue up
    std::optional<Wish> nextSpin(); // none: the dice decide

    bool allowsCheats = false; // developers may wish from within the game

    // For other games, by what is wished: the next "hand" of hold'em, say. None: the dice decide.
    void wish(std::string_view kind, Value wish) { _wishes[std::string(kind)].push_back(std::move(wish)); }
    Value next(std::string_view kind);

    const std::vector<News>& news() const { return _news; } // each comes once

    const std::vector<std::string>& tags() const { return _tags; } // experiments of whoever logs in: "exp.keno.on"

    // {"mishaps": [...], "spins": [...], "news": [...], "tags": [...], "cheats": true}; without mishaps there are none any more.
    void read(const Value&);

private:
    std::vector<News> _news;
    std::vector<std::string> _tags;
    std::vector<Mishap> _mishaps;
    std::deque<Wish> _spins;
    std::map<std::string, std::deque<Value>, std::less<>> _wishes;
};

}
