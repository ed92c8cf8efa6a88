#pragma once
#include "../Talk.h"
#include "Player.h"
#include <deque>
#include <functional>
#include <list>

namespace house::bingo {

// A bingo hall: its players and the current round. It has no timer: playOn() carries out everything that is due, and each request
// calls it first. It stands still while no guest is there. Times are epoch milliseconds.
class Room {
public:
    Room(const Value& spec, const Shelf&, std::string_view locale, double now, uint64_t seed);

    const Value spec;
    int fullMeter() const { return spec["powerUpNotches"].toInt32(); } // notches until the next powerup
    // Wished balls for a round: {"balls": [7, 21]} are called first; {"line": 6} fills a row of the guest's first card by the 6th
    // ball.
    std::function<Value(const Guest*)> nextBalls;

    void playOn(double now);
    double next() const { return _due.empty() ? INFINITY : _due.begin()->first; } // the time of the next event

    // Guests. If no other guest is there, entering starts a new round.
    void enter(Guest&, int visit, double now);
    void leave(const Guest&); // the cards play on; without other guests the round is played to its end at once
    Player* find(int visit);
    void see(Player&, double now); // call this in each request
    size_t numPlayers() const { return _players.size(); }
    double atStake(const Guest&) const; // beans paid for cards that can still win

    // Actions. Repeating one changes nothing.
    const char* buy(Player&, int count); // the reason for a refusal, or null
    double tap(Player&, size_t card, int number); // the experience earned; -1 if the number isn't on the card or wasn't called
    bool claim(Player&, size_t card);
    const char* buyOffered(Player&, size_t card, const std::vector<int>& balls);
    double catchUp(Player&);
    std::optional<Explosion> usePowerup(Player&, bool& hasLine);
    void giveLater(Player&, int powerup); // the meter is full with this powerup; for cheats and tests
    void hurry(double now); // starts the waiting round now
    bool say(const Player&, std::string_view line, double now);

    // Records for the client.
    int revision() const { return _revision; }
    void skipRevision() { ++_revision; }
    Value picture(double now) const;
    // With all actions since that revision, and without what ignored players have said; undefined if there are none.
    Value news(int revision, double lastSaid, double now, const std::set<std::string>& ignored = {}) const;
    Value stateOf(const Player&) const;

private:
    void begin(double time, double seconds, bool isWoken);
    void start();
    void callBall();
    void endCalls();
    void endRound();
    void finish();

    void at(double time, std::function<void()> act) { _due.emplace(time, std::move(act)); }
    void tell(const char* type, Value fields);
    void change(const char* state);
    void add(Player&, int count);
    void settle(Player&, Card&); // schedules the server's claim for neighbours, absent guests, and cards with a wrong claim
    void win(Player&, Card&);
    double reward(Player&, Card&, const std::string& kind);
    int missingPiece(const Guest&) const; // of the hall's collection; 0: the guest has all
    bool hasGuests() const;
    bool isAnybodyLive() const; // a guest who is present has a card that can still win
    std::vector<Talk::Speaker> speakers() const;

    const Shelf& _shelf;
    const Hall& _hall;
    Random _dice;
    Talk _talk;
    std::vector<Value> _people; // neighbours who may come, the next one first
    std::list<Player> _players;
    std::multimap<double, std::function<void()>> _due;
    std::deque<Value> _actions;
    double _time; // everything up to this time has happened
    double _changes = 0; // when the waiting round starts
    std::string _state = "INITIAL_STATE";
    std::vector<int> _order, _balls; // all balls of the round in order, and those already called
    int _revision = 0, _round = 0, _numCards = 0, _numBingos = 0;
};

}
