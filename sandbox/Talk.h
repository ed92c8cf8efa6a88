#pragma once
#include "Said.h"
#include "base/Random.h"
#include <deque>
#include <map>
#include <string_view>
#include <vector>

namespace house {

class Shelf;

// The chat at one table. Neighbours speak in their characters (content/specs/ChattyPersonality.json), in German if the guest
// does, otherwise in English. Nobody repeats what was said there in the last minutes: they rather say nothing. Times in epoch
// milliseconds.
class Talk {
public:
    struct Speaker {
        Value who; // as the client reads a player's identity
        int seat = 0;
    };

    Talk(const Shelf&, std::string_view locale, double now, bool hasSmileys = true); // false: the client can't draw them there
    void setLocale(std::string_view locale); // of the guest whom the neighbours answer from now on

    // Adds a guest's line; a neighbour may answer. False if the guest writes too fast.
    bool hear(const Speaker& guest, std::string_view line, const std::vector<Speaker>& others, double now);
    void repeat(const Speaker& guest, std::string_view line, double now); // another guest's line, which nobody answers here
    void admire(const std::vector<Speaker>& others, double now); // neighbours comment on a big win of the guest
    // The neighbour may say something, and another one may answer.
    void react(const Speaker&, const char* occasion, const std::vector<Speaker>& others, double now);
    bool say(const Speaker&, const char* occasion, double now); // false: there is nothing new to say
    std::string replyTo(std::string_view letter, const Value& who); // what this neighbour writes back; empty: nothing
    void leave(const Value& userId); // drops the answers that this player was going to give
    void playOn(double now);

    const Said& said() const { return _said; }
    void recall(Said before) { _before = std::move(before); } // what the guest has heard at the last table isn't repeated either

private:
    struct Reply {
        double time;
        Speaker speaker;
        const char* occasion;
    };
    const char* occasionOf(std::string_view line) const; // for an answer
    Value characterOf(const Value& who) const;
    std::vector<Value> newLines(const Value& who, const char* occasion, double now) const; // that they may say
    const Value& any(const std::vector<Value>& lines) { return lines[size_t(_dice.whole(0, int64_t(lines.size()) - 1))]; }
    double odds(const Speaker&, const char* occasion) const;
    void answerLater(const Speaker&, const char* occasion, double time);
    void add(const Speaker&, std::string_view message, double now);
    bool happens(double odds) { return _dice.uniform() < odds; }

    const Shelf& _shelf;
    const bool _hasSmileys;
    std::string _locale, _language;
    Value _lines; // by occasion, for all neighbours
    Said _said, _before;
    std::map<std::string, std::deque<double>> _heard; // times of each guest's last lines
    std::vector<Reply> _replies;
    Random _dice;
};

}
