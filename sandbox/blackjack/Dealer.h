#pragma once
#include "CardWish.h"
#include "DealersHand.h"
#include "Seat.h"

namespace house::blackjack {

// Plays the rounds of a table: calls for bets, deals, asks the players, and pays. It has no timers: goOn() does what is due.
// Deadlines count from the moment at which the clients have finished showing all earlier actions, so animations cost the players
// no time.
class Dealer {
public:
    // What the table decides, and what it is told.
    class Host {
    public:
        virtual CardWish wishedCards() = 0; // for a round in which a guest plays
        virtual double neighbourBets(Seat&) = 0;
        virtual int roundsLeft() const = 0; // in a tournament
        virtual void handOver(Seat&, double won, bool isBlackjack) = 0;
        virtual void roundOver() = 0;

    protected:
        ~Host() = default;
    };
    Dealer(Host&, const TableRules&, std::vector<Seat>&, Journal&, uint64_t seed);

    enum class Phase { Waiting, Bets, Insurance, Turns };
    Phase phase() const { return _phase; }
    bool isWaiting() const { return _phase == Phase::Waiting; } // no round is under way

    void begin(); // a round, with the call for bets
    void goOn();
    void postpone(double time); // all deadlines, by so many milliseconds

    // What guests do. An action that isn't allowed now only repeats the question that is open for that guest.
    void bet(Seat&, double amount);
    void insure(Seat&, bool accepts);
    void play(Seat&, Play, int hand); // hand: -1 for the current one
    void askAgain(const Seat&);

    void finish(); // plays the round to its end without waiting for guests: their hands stand
    // Takes a guest out of the round while the others play on. That guest's hands stand, and the dealer's last cards are
    // drawn for them alone.
    void excuse(Seat&);

    // For the client's record.
    Value cards() const { return _own.shown(); } // the dealer's
    Value totals() const { return _own.totals(); }
    Value buttons(const Seat&, size_t hand) const; // what this guest may do now
    int activeSeat() const { return _phase == Phase::Turns && _turn < _seats.size() ? _seats[_turn].number : -1; }
    int activeHand() const { return activeSeat() < 0 ? -1 : int(_hand); }
    double deadline() const { return _question.deadline; } // of the open question
    int cardsLeft() const { return _shoe.left(); }

private:
    static constexpr double second = 1000; // milliseconds
    struct Question { // to the guests
        double asked = 0;
        double deadline = 0, due = 0; // what the clients show, and the later time at which the game goes on
    };
    // Gives them so many milliseconds, counted from the moment at which the clients have shown all actions so far, and one more
    // that takes `seconds`.
    Question ask(double time, double seconds = Journal::atOnce) const;
    double between(double least, double most) { return least + _dice.uniform() * (most - least); }

    bool step(); // does the next thing that is due; false if nothing is
    bool isAwaited(const Seat&) const; // hasn't answered the question to all guests yet
    bool hasGuest() const; // a guest plays in this round

    void placeBet(Seat&, double amount);
    void closeBets();
    void deal();
    double takeInsurance(Seat&); // if the player wants it; returns its price, or the gain of even money
    void closeInsurance();
    void look();
    void endInsurance(Seat&);
    void showBlackjack();
    void beginTurns();
    void advance(); // to the next player who has to decide
    void beginHand(Seat&, size_t hand);
    void show(Seat&, size_t hand, bool isLast = false); // tells the last card of the hand and what follows from it
    void act(Seat&, size_t hand, Play);
    void payBlackjack(Seat&, size_t hand);
    void playOwnHand();
    void settle(Seat&, size_t hand);
    void endRound();

    Card nextCard(bool isWished);
    unsigned choices(const Seat&) const; // a guest's plays for the current hand, or for the next one while others play
    Play decisionOf(const Seat&, size_t hand);
    Value withChoices(Value fields, const Seat&, size_t hand, unsigned plays) const;

    Host& _host;
    const TableRules& _rules;
    std::vector<Seat>& _seats; // by number, from 1
    Journal& _journal;
    Random _cardDice, _dice; // for the cards, and for the neighbours
    Shoe _shoe;
    Cards _wished; // for the guests' hands and the dealer, the next one last

    Phase _phase = Phase::Waiting;
    DealersHand _own;
    size_t _turn = 0, _hand = 0;
    bool _hasBegun = false; // the turn of the current hand has been announced
    Question _question;
    bool _hasActed = false; // a neighbour has acted during this request: only one does, so that the clients can follow
};

Value aboutHand(const Seat&, size_t hand); // the fields "seat" and "hand"
Value withChips(Value fields, Seat&); // adds the player's chips, which the clients then know

}
