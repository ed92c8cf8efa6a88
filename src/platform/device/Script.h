#pragma once
#include "base/Value.h"
#include "device/Panels.h"
#include <map>

namespace device {

// A request to a service outside the game: a store, a social network, the system.
struct Act {
    std::string name; // "billing.purchase"
    Value fields = {}; // for the journal
    Value usual = {}; // the answer if there is no other; without it the request waits until the script answers
    Panel panel = {}; // asks the player for the answer
    std::vector<Value> answers = {}; // one for each button of the panel; closing the panel gives the last one
};

inline Value outcome(const char* name)
{
    return Value::map({{"answer", name}});
}

// Answers the requests to services that a desktop lacks. A scripted answer comes first; without one the player is asked with a
// panel; without a player the usual answer is given. An answer is a map: "answer" names the outcome, or is "never"; "after"
// delays the answer by seconds; all other keys belong to the outcome.
class Script : public Scoped {
public:
    Script();

    void once(std::string_view act, Value answer); // answers a waiting request or the next one; several are used in turn
    void always(std::string_view act, Value answer);
    void usually(std::string_view act, Value answer); // like always(), unless that was called before
    bool knows(std::string_view act) const; // true if an answer is scripted
    void raise(std::string event, Value fields = {}); // sends an event from outside, in the next frame
    // The format is {"billing.purchase": [once, once], "ads.rewarded": always, "at": [{"seconds": 30, "raise": "push.message"}]}
    void load(const Value&);

    struct Entry {
        double milliseconds; // since the start
        std::string act;
        Value fields;
    };
    const std::vector<Entry>& journal() const { return _journal; } // the last 1000 entries

    // Used by the stand-ins for the missing services.
    void ask(Act, Callback<const Value&> answered);
    void show(Panel, double seconds, Callback<int> over); // a panel that needs no answer; without a player it takes `seconds`
    void write(std::string act, Value fields = {}); // only adds an entry to the journal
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
