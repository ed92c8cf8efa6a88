#pragma once
#include "Chair.h"
#include "Clock.h"
#include "Record.h"
#include <memory>

namespace house::holdem {

// A wished hand: {"mine": "Ah Kd", "board": "Ks 8d 3c 6h 2s", "theirs": "7c 2d, Qc 8c", "stacks": [0, 96], "acts": "call, raise
// 60, fold"}. Neighbours are listed from the guest's left on. What is missing is random.
struct HandWish {
    std::vector<Card> mine, board;
    std::vector<std::vector<Card>> theirs;
    std::vector<double> stacks;
    std::vector<std::string> acts;

    static HandWish read(const Value&); // also reads "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c"; throws DataError if it is invalid
};

// Plays a hand step by step, at the pace at which the client can show it.
class Dealer {
public:
    Dealer(std::vector<Chair>&, Clock&, Record&, Random&);

    struct Game {
        Blinds blinds;
        double usualStack; // chips that players at this table usually have
        std::string currency; // of the chips on the table; empty in a tournament
        std::array<double, 3> turnTimes; // seconds for a guest's decision: normally, after a missed turn, and after more than ten
    };
    void begin(const Game&, const HandWish&, std::function<void()> done); // with all who have chips

    bool isPlaying() const { return bool(_done); }
    const Hand* hand() const { return _hand.get(); } // null between two hands
    const Hand::Player* playerOf(const Guest&) const; // null when not dealt in
    double atStake(const Guest&) const; // what the guest has bet in this hand, as long as they may win it
    bool areBetsOver() const; // nobody can bet any more in this hand
    bool isAwaited() const; // only guests who have left can still win chips of this hand
    int round() const { return _round; }
    int button() const { return _button; }

    // The revision is the last one the client knew: a bet sent twice is recognised by it.
    void bet(Guest&, double amount, int revision);
    void fold(Guest&, int revision);
    void reveal(Guest&, std::string_view what); // ignored unless the guest is asked
    void repeatTurn(const Guest&); // asks the guest again after a reconnection; once for each turn
    // The time begins again, because the guest is back or sits out now. After the first return, sitting out ends the turn.
    void restartTurn(const Guest&);
    void leave(Chair&); // folds for the player, who can still win if all their chips are in

    int tell(const char* type, Value fields = Value::map())
    {
        return _record.add(type, std::move(fields), _clock.time(), _round);
    }
    void change(const char* state, int seat = 0); // a new state of the client's state machine

private:
    void tellOf(int seat, const char* type, Value fields = Value::map()); // nothing once the player has left the table
    Chair& at(int seat) { return _chairs[size_t(seat - 1)]; }
    bool isTurnOf(const Guest&, int revision) const;
    bool hasPerson() const;

    void start();
    void postBlind(bool isBig);
    void deal();
    void nextTurn();
    void await(Chair&);
    Decision decision();
    void act(const Hand::Move&, bool isAuto = false);
    void actFor(Chair&);
    void endRound();
    void collect(std::vector<Hand::Collected>, size_t next);
    void afterRound();
    void showdown();
    void show(std::vector<int> seats, size_t numSure, size_t next);
    void ask(int seat);
    void turnUp(int seat, std::string_view what = "REVEAL_BOTH");
    void pay(std::vector<Hand::Payment>, size_t next);
    void give(int seat, double amount);
    void end();

    std::vector<Chair>& _chairs; // by seat number - 1
    Clock& _clock;
    Record& _record;
    Random& _dice;

    Game _game{};
    HandWish _wish;
    std::function<void()> _done, _afterReveal;
    std::unique_ptr<Hand> _hand;
    std::string _state = "INITIAL";
    // Turns are named by the revision at which they began.
    int _round = 0, _button = 0, _turn = 0, _repeatedTurn = 0, _lengthenedTurn = 0, _revealer = 0;
    size_t _wishedAct = 0;
    bool _areCardsUp = false;
    std::map<int, Guest*> _left; // guests who have left during this hand, by seat
};

}
