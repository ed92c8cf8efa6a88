#pragma once
#include "Chair.h"
#include "Clock.h"
#include "Record.h"
#include <memory>

namespace house::holdem {

// A hand as somebody has wished it: {"mine": "Ah Kd", "board": "Ks 8d 3c 6h 2s", "theirs": "7c 2d, Qc 8c", "stacks": [0, 96],
// "acts": "call, raise 60, fold"}, with the neighbours from the guest's left on. What is missing comes from the dice.
struct HandWish {
    std::vector<Card> mine, board;
    std::vector<std::vector<Card>> theirs;
    std::vector<double> stacks;
    std::vector<std::string> acts;

    static HandWish read(const Value&); // also "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c"; DataError for what is none
};

// Plays a hand at the table step by step, and tells each of them at the pace at which the client can show it.
class Dealer {
public:
    Dealer(std::vector<Chair>&, Clock&, Record&, Random&);

    struct Game {
        Blinds blinds;
        double usualStack; // of this table
        std::string currency; // of the purses; none in a tournament
        std::array<double, 3> turnTimes; // seconds that a person has: usually, after a turn without him, and after many
    };
    void begin(const Game&, const HandWish&, std::function<void()> done); // with all who have chips

    bool isPlaying() const { return bool(_done); }
    const Hand* hand() const { return _hand.get(); } // none between two hands
    const Hand::Player* playerOf(const Guest&) const; // none when he isn't dealt in
    double atStake(const Guest&) const; // what he has bet in this hand, as long as he may win it
    bool isAwaited() const; // only by people who have left, and may still get chips of this hand
    int round() const { return _round; }
    int button() const { return _button; }

    void bet(Guest&, double amount, int revision); // what he knew of the table: a bet from an older turn was sent twice
    void fold(Guest&, int revision);
    void reveal(Guest&, std::string_view what); // only while he is asked
    void repeatTurn(const Guest&); // once: he has lost his line, and what he was asked
    void leave(Chair&); // the player folds; chips that are already in a pot may still win

    int tell(const char* type, Value fields = Value::map())
    {
        return _record.add(type, std::move(fields), _clock.time(), _round);
    }
    void change(const char* state, int seat = 0); // the client's machine follows

private:
    Chair& at(int seat) { return _chairs[size_t(seat - 1)]; }
    bool isTurnOf(const Guest&, int revision) const;
    bool hasPerson() const;

    void start();
    void postBlinds();
    void deal();
    void nextTurn();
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

    std::vector<Chair>& _chairs; // by seat, from 1
    Clock& _clock;
    Record& _record;
    Random& _dice;

    Game _game{};
    HandWish _wish;
    std::function<void()> _done, _afterReveal;
    std::unique_ptr<Hand> _hand;
    std::string _state = "INITIAL";
    int _round = 0, _button = 0, _turn = 0, _repeatedTurn = 0, _revealer = 0; // turns by their revision
    size_t _wishedAct = 0;
    bool _areCardsUp = false;
    std::map<int, Guest*> _left; // of this hand, by seat
};

}
