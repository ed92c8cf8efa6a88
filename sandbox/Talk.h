#pragma once
#include "Said.h"
#include "base/Random.h"
#include <deque>
#include <string_view>
#include <vector>

namespace house {

class Shelf;

// What is said at one table. Neighbours speak in their own characters (content/specs/ChattyPersonality.json), and the guest's
// language if they can. Times in epoch milliseconds.
class Talk {
public:
    struct Speaker {
        Value who; // as the client takes a player
        int seat = 0;
    };

    Talk(const Shelf&, std::string_view locale, double now);

    // A guest's line, and perhaps somebody answers. False: nobody has heard it, he writes too fast.
    bool hear(const Speaker& guest, std::string_view line, const std::vector<Speaker>& others, double now);
    void admire(const std::vector<Speaker>& others, double now); // what a guest has won
    // If he feels like it; and perhaps one of the others has something to add.
    void react(const Speaker&, const char* occasion, const std::vector<Speaker>& others, double now);
    void say(const Speaker&, const char* occasion, double now);
    void leave(const Value& userId); // with an answer to the last line
    void playOn(double now);

    const Said& said() const { return _said; }

private:
    struct Reply {
        double time;
        Speaker speaker;
        const char* occasion;
    };
    Value characterOf(const Value& who) const;
    double odds(const Speaker&, const char* occasion) const;
    void answerLater(const Speaker&, const char* occasion, double time);
    void add(const Speaker&, std::string_view message, double now);
    bool happens(double odds) { return _dice.uniform() < odds; }

    const Shelf& _shelf;
    const std::string _language;
    const Value _lines; // of everybody, by occasion
    Said _said;
    std::deque<double> _heard; // when the guest spoke
    std::vector<Reply> _replies;
    Random _dice;
};

}
