#pragma once
#include "../Talk.h"
#include "Player.h"
#include <deque>
#include <functional>
#include <list>

namespace house::bingo {

// A hall, with whoever plays there and the round that is on. There is no timer: whoever asks for something first lets everything
// happen that is due. Without guests it stands still. Times are epoch milliseconds.
class Room {
public:
    Room(const Value& spec, const Shelf&, std::string_view locale, double now, uint64_t seed);

    const Value spec;
    // As somebody wishes them, for a guest who plays: {"balls": [7, 21]} come first, {"line": 6} fills a row of his first card.
    std::function<Value(const Guest*)> nextBalls;

    void playOn(double now);
    double next() const { return _due.empty() ? INFINITY : _due.begin()->first; } // when something will happen

    // Guests. One who comes when nobody else is there begins a new round.
    void enter(Guest&, int visit, double now);
    void leave(const Guest&); // his cards play on; if nobody else is there, to their end at once
    Player* find(int visit);
    void see(Player& player, double now) { player.lastSeen = now; }
    size_t numPlayers() const { return _players.size(); }
    double atStake(const Guest&) const; // beans, for cards that still play

    // What they do. Asked once more it changes nothing.
    const char* buy(Player&, int count); // why not; none
    double tap(Player&, size_t card, int number); // gives the experience
    bool claim(Player&, size_t card);
    const char* buyOffered(Player&, size_t card, const std::vector<int>& balls);
    double catchUp(Player&);
    std::optional<Explosion> usePowerup(Player&, bool& hasLine);
    void giveLater(Player&, int powerup); // for developers
    void hurry(double now); // the round begins
    bool say(const Player&, std::string_view line, double now);
    double untilOrderCounts(double now) const; // seconds: near its start a round has to have begun before an order is answered

    // As the client takes them.
    int revision() const { return _revision; }
    void skipRevision() { ++_revision; }
    Value picture(double now) const;
    Value news(int revision, double lastSaid, double now) const; // and what has happened since; none: nothing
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
    void settle(Player&, Card&); // the house claims for whoever can't
    void win(Player&, Card&);
    double reward(Player&, Card&, const std::string& kind);
    int missingPiece(const Guest&) const; // of the hall's collection; 0: he has all
    bool hasGuests() const;
    bool isAnybodyLive() const; // of the guests who are there
    std::vector<Talk::Speaker> speakers() const;

    const Shelf& _shelf;
    const Hall& _hall;
    Random _dice;
    Talk _talk;
    std::vector<Value> _people; // whom one may meet here, the next one first
    std::list<Player> _players;
    std::multimap<double, std::function<void()>> _due;
    std::deque<Value> _actions;
    double _time; // up to which everything has happened
    double _changes = 0; // when the round starts
    double _started = 0;
    std::string _state = "INITIAL_STATE";
    std::vector<int> _order, _balls; // that will be called, and have been
    int _revision = 0, _round = 0, _numCards = 0, _numBingos = 0;
};

}
