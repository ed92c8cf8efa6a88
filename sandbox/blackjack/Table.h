#pragma once
#include "../Purses.h"
#include "CardWish.h"
#include "Journal.h"
#include "Rules.h"
#include <algorithm>
#include <functional>

namespace house {

class Guest;
class Shelf;

namespace blackjack {

// A table with one guest, a dealer and neighbours. The client plays back its journal of actions.
//
// It has no timers: each request first calls run(), which does what is due. Deadlines count from the moment at which the client
// has finished showing all earlier actions, so animations cost the player no time. Times are epoch milliseconds.
class Table {
public:
    struct Settings {
        int id;
        double now;
        std::string_view friendId = {}; // a friend whom the guest wants to join
        int guestSeat = 3;
        std::vector<int> neighbours = {2, 4}; // their seats: one before the guest and one after him
    };
    Table(const Shelf&, const Value& spec, Guest&, const Settings&);
    virtual ~Table() = default;
    Table(const Table&) = delete;

    const int id;
    const TableRules rules;
    const int themeId;

    virtual void run(double now); // does what is due
    virtual bool isClosed() const { return false; } // the guest has lost his seat
    virtual void ready(); // the client has shown the end of the round: starts the next one, or repeats the open question

    // The guest's actions. One that isn't allowed now only repeats the open question.
    void bet(double amount);
    void insure(bool accepts);
    void play(Play, int hand);
    void tip();
    bool changeSeat(int number); // false: not possible now, or the seat is taken
    void finish(); // plays the round to its end without the guest: his hands stand
    virtual void leave() { finish(); } // the guest gives up his seat
    virtual Purses atStake() const; // the guest's bets that aren't settled

    void hear(std::string_view message);
    void countChips(); // tells the client if the guest's chips have changed outside of the table
    void showDrinks(); // tells the client about new drinks

    Value record(int sinceRevision, double sinceTime) const; // the client's "game", with all that is newer than these
    bool hasNews(int sinceRevision, double sinceTime) const;
    bool hasPlayer(const Value& userId) const; // sits here
    int round() const { return _round; }
    bool isBetween() const { return _phase == Phase::Waiting; } // no round is under way
    double guestsChips() const { return chips(guest()); } // the guest's chips, or his tournament chips

    std::function<CardWish(int round)> wish; // wished cards for the guest's next round
    std::function<void()> played; // called after each round in which the guest has bet
    std::function<void(const Value& drink)> drinkWon;

protected:
    static constexpr double second = 1000; // milliseconds
    static constexpr double longestAbsence = 30 * second; // if the client is silent for longer, deadlines are postponed
    enum class Phase { Waiting, Bets, Insurance, Turns };

    struct Played : Hand {
        Cards list = {};
        double bet = 0, added = 0; // the bet, and the part of it added by doubling
        bool isDone = false; // no more cards
        bool isSettled = false; // paid or lost
    };
    struct Place {
        int number;
        Value player = {}; // none: the seat is free
        bool isGuest = false;
        double chips = 0, xp = 0; // chips are used for neighbours, and for all players in tournaments
        int rank = 0; // in a tournament
        std::vector<Played> hands = {}; // empty: he doesn't play this round
        double staked = 0, insurance = 0;
        // Only for neighbours.
        int habit = 0; // 0: careful, 1: lively, 2: absent-minded
        int roundsLeft = 0;
        bool hasJustWon = false;
        double next = 0; // when he acts
    };

    Place& guest() { return *std::ranges::find(_places, true, &Place::isGuest); }
    const Place& guest() const { return const_cast<Table*>(this)->guest(); }
    double& chips(Place&);
    double chips(const Place& place) const { return const_cast<Table*>(this)->chips(const_cast<Place&>(place)); }
    double between(double least, double most) { return least + _dice.uniform() * (most - least); }

    // Adds an action that the client shows for so many seconds.
    void tell(const char* action, Value fields = Value::map(), double seconds = 0.02);
    void newRound();
    void seat(Place&, double chips);
    Value playerRecord(const Place&) const;

    // Overridden by tournaments.
    virtual double neighbourBets(Place&);
    virtual void endOfRound() { } // before the client is told that the round is over
    virtual void roundTold() { } // afterwards
    virtual int roundsLeft() const { return 0; }

    std::vector<Place> _places; // by seat number, from 1
    Phase _phase = Phase::Waiting;
    std::string _state = "BET"; // sent to the client between two rounds
    int _round = 1;
    bool _isFirst = true; // no round has been played
    double _now;

private:
    struct Question { // a question to the guest
        double deadline = 0, due = 0; // the deadline that the client shows, and the later one at which the server goes on
    };
    // Gives the guest so many milliseconds, counted from the moment at which the client has shown all actions so far, and one
    // more that takes `seconds`.
    Question ask(double time, double seconds = 0.02) const;
    void askAgain();

    void callForBets();
    void placeBet(Place&, double amount);
    void deal();
    void answerInsurance(bool accepts);
    void look();
    bool mayBeBlackjack() const; // by the dealer's open card
    void resolveInsurance();
    void showBlackjack();
    void announceBlackjack();
    void beginTurns();
    void advance(); // to the next player who has to decide
    void beginHand(Place&, size_t hand);
    void show(Place&, size_t hand, bool isLast = false); // sends the last card of the hand and what follows from it
    void act(Place&, size_t hand, Play);
    void payBlackjack(Place&, size_t hand);
    void reveal();
    void playDealer();
    void settle(Place&, size_t hand);
    void note(Place&, double won, bool isBlackjack = false);
    void endRound();
    void sipDrinks();

    bool step(); // does the next thing that is due; false if nothing is
    Card nextCard(bool isWished);
    void take(Place&, size_t hand, Card);
    unsigned choices(const Place&, size_t hand) const;
    unsigned guestsChoices() const; // plays for his current hand, or for his next one while others play
    Play decisionOf(const Place&, size_t hand);
    Value handRecord(const Place&, size_t hand) const;
    Value withChoices(Value fields, const Place&, size_t hand, unsigned plays) const;
    Value withChips(Value fields, const Place&) const;

    const Shelf& _shelf;
    Guest& _guest;
    Random &_cards, &_dice;
    Journal _journal;
    Talk _talk;
    Shoe _shoe;
    Cards _wished; // wished cards for the guest and the dealer, the next one last

    Cards _dealer;
    Hand _dealersHand; // including the hidden card
    bool _isRevealed = false;
    size_t _turn = 0, _hand = 0;
    bool _hasBegun = false; // the turn of the current hand has been announced
    Question _question;
    bool _hasActed = false; // a neighbour has acted during this request: only one does, so that the client can follow

    const double _begun;
    double _told; // the guest's chips as the client knows them
    int _wins = 0; // the guest's wins in a row
    std::vector<Value> _people; // neighbours who may come, the next one first
    std::vector<std::pair<double, const char*>> _replies; // chat lines that neighbours will say, by time and occasion
};

}

}
