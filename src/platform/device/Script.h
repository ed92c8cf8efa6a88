#pragma once
#include "base/Value.h"
#include "device/Panels.h"
#include <map>

namespace device {

// What is asked of something outside the game: a store, a social network, the system.
struct Act {
    std::string name; // "billing.purchase"
    Value fields = {}; // for the journal
    Value usual = {}; // the answer when nobody else gives one; without it the act waits until the script answers
    Panel panel = {}; // what a player sees
    std::vector<Value> answers = {}; // of the panel's buttons, in their order; the last one's when it is closed
};

inline Value outcome(const char* name)
{
    return Value::map({{"answer", name}});
}

// Answers for whatever a desktop lacks. First what was scripted counts, then the player, who is asked with a panel, then what
// is usual. An answer is a map: "answer" names the outcome, or says "never"; it comes after "after" seconds; the rest belongs
// to the outcome.
class Script : public Scoped {
public:
    Script();

    void once(std::string_view act, Value answer); // for the next call, or for the one that waits; several wait in line
    void always(std::string_view act, Value answer);
    void usually(std::string_view act, Value answer); // unless there is another one for always
    bool knows(std::string_view act) const; // somebody has said how it ends
    void raise(std::string event, Value fields = {}); // something comes from outside, in the next frame
    // {"billing.purchase": [once, once], "ads.rewarded": always, "at": [{"seconds": 30, "raise": "push.message", ...}]}
    void load(const Value&);

    struct Entry {
        double milliseconds; // since the start
        std::string act;
        Value fields;
    };
    const std::vector<Entry>& journal() const { return _journal; } // the last 1000

    // For those who stand in.
    void ask(Act, Callback<const Value&> answered);
    void show(Panel, double seconds, Callback<int> over); // something that just lasts; without a player, this long
    void write(std::string act, Value fields = {}); // into the journal only
    Signal<const std::string&, const Value&> raised;
    void askPlayer(Panels* panels) { _panels = panels; }
    bool hasPlayer() const { return _panels; }

private:
    struct Answers {
        std::vector<Value> once;
        Value always;
    };
    struct Waiting {
        std::string act;
        Callback<const Value&> answered;
    };
    struct Due {
        double at;
        Value answer; // or the fields of an event
        Callback<const Value&> answered;
        std::string event;
    };
    void answer(const Value&, const Callback<const Value&>&);
    void beginFrame();

    std::map<std::string, Answers, std::less<>> _answers;
    std::vector<Waiting> _waiting;
    std::vector<Due> _due;
    std::vector<Entry> _journal;
    Panels* _panels = nullptr;
};

}
