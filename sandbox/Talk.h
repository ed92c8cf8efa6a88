#pragma once
#include "Said.h"
#include "base/Random.h"
#include <deque>
#include <string_view>
#include <vector>

namespace house {

class Shelf;

// The chat at one table. Neighbours speak in their characters (content/specs/ChattyPersonality.json), in German if the guest
// does, otherwise in English. Times in epoch milliseconds.
class Talk {
public:
    struct Speaker {
        Value who; // as the client reads a player's identity
        int seat = 0;
    };

    Talk(const Shelf&, std::string_view locale, double now);

    // Adds a guest's line; a neighbour may answer. False if he writes too fast.
    bool hear(const Speaker& guest, std::string_view line, const std::vector<Speaker>& others, double now);
    void repeat(const Speaker& guest, std::string_view line, double now); // another guest's line, which nobody answers here
    void admire(const std::vector<Speaker>& others, double now); // neighbours comment on a big win of the guest
    // The neighbour may say something, and another one may answer.
    void react(const Speaker&, const char* occasion, const std::vector<Speaker>& others, double now);
    void say(const Speaker&, const char* occasion, double now);
    void leave(const Value& userId); // drops the answers that this player was going to give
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
    const Value _lines; // by occasion, for all neighbours without lines of their own
    Said _said;
    std::deque<double> _heard; // times of the guest's last lines
    std::vector<Reply> _replies;
    Random _dice;
};

}
