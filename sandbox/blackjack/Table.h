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

// One table around one guest: a dealer, invented neighbours, and a journal of all that happens, which the client plays back.
//
// It has no timers. Each request first runs what has fallen due, and time is counted from the moment at which the client has
// shown all that it was told: nobody loses any to the cards that fly. Times are epoch milliseconds.
class Table {
public:
    struct Settings {
        int id;
        double now;
        std::string_view friendId = {}; // whom the guest has followed
        int guestSeat = 3;
        std::vector<int> neighbours = {2, 4}; // their seats: one plays before him, one after him
    };
    Table(const Shelf&, const Value& spec, Guest&, const Settings&);
    virtual ~Table() = default;
    Table(const Table&) = delete;

    const int id;
    const TableRules rules;
    const int themeId;

    virtual void run(double now); // what is due
    virtual bool isClosed() const { return false; } // the guest has lost his seat
    virtual void ready(); // the guest has seen the end of the round: the next one, or the open question once more

    // What the guest may do now is done; else he is asked once more.
    void bet(double amount);
    void insure(bool accepts);
    void play(Play, int hand);
    void tip();
    bool changeSeat(int number); // false: not now, or not there
    void finish(); // without him: his hands stand, and he gets what they win
    virtual void leave() { finish(); } // for good
    virtual Purses atStake() const; // of the guest's, before his hands are settled

    void hear(std::string_view message);
    void countChips(); // the purse has changed outside of the table
    void showDrinks(); // others have come

    Value record(int sinceRevision, double sinceTime) const; // the client's "game", with what it does not know yet
    bool hasNews(int sinceRevision, double sinceTime) const;
    int round() const { return _round; }
    bool isBetween() const { return _phase == Phase::Waiting; } // no round is under way
    double guestsChips() const { return chips(guest()); } // of the kind that is played for here

    std::function<CardWish(int round)> wish; // for the guest's next cards
    std::function<void()> played; // he has bet, and the round is over
    std::function<void(const Value& drink)> drinkWon;

protected:
    static constexpr double second = 1000; // milliseconds
    static constexpr double longestAbsence = 30 * second; // of the client; the table waits for it
    enum class Phase { Waiting, Bets, Insurance, Turns };

    struct Played : Hand {
        Cards list = {};
        double bet = 0, added = 0; // by doubling
        bool isDone = false; // his turn is over
        bool isSettled = false; // and so is the hand
    };
    struct Place {
        int number;
        Value player = {}; // none: the place is free
        bool isGuest = false;
        double chips = 0, xp = 0; // a guest's chips are his own, but at tournaments
        int rank = 0; // in a tournament
        std::vector<Played> hands = {}; // none: he sits this round out
        double staked = 0, insurance = 0;
        // A neighbour.
        int habit = 0; // careful, lively or a dreamer
        int roundsLeft = 0;
        bool hasJustWon = false;
        double next = 0; // when he acts
    };

    Place& guest() { return *std::ranges::find(_places, true, &Place::isGuest); }
    const Place& guest() const { return const_cast<Table*>(this)->guest(); }
    double& chips(Place&);
    double chips(const Place& place) const { return const_cast<Table*>(this)->chips(const_cast<Place&>(place)); }
    double between(double least, double most) { return least + _dice.uniform() * (most - least); }

    // What happens takes the client some seconds to show.
    void tell(const char* action, Value fields = Value::map(), double seconds = 0.02);
    void newRound();
    void seat(Place&, double chips);
    Value playerRecord(const Place&) const;

    // What tournaments do in their own way.
    virtual double neighbourBets(Place&);
    virtual void endOfRound() { } // before the guest hears of it
    virtual void roundTold() { } // after that
    virtual int roundsLeft() const { return 0; }

    std::vector<Place> _places; // by their numbers, from 1
    Phase _phase = Phase::Waiting;
    std::string _state = "BET"; // that the client reads between two rounds
    int _round = 1;
    bool _isFirst = true; // no round has been played
    double _now;

private:
    struct Question { // for the guest
        double deadline = 0, due = 0; // as the client hears it, and when the house goes on without him
    };
    Question ask(double time, double seconds = 0.02) const; // when the client has seen all, and an action of so many seconds
    void askAgain();

    void callForBets();
    void placeBet(Place&, double amount);
    void deal();
    void answerInsurance(bool accepts);
    void look();
    void showBlackjack();
    void beginTurns();
    void advance(); // to whoever has to decide next
    void beginHand(Place&, size_t hand);
    void show(Place&, size_t hand, bool isLast = false); // the card that he has drawn, and what follows from it
    void act(Place&, size_t hand, Play);
    void payBlackjack(Place&, size_t hand);
    void reveal();
    void playDealer();
    void settle(Place&, size_t hand);
    void note(Place&, double won, bool isBlackjack = false);
    void endRound();
    void sipDrinks();

    bool step(); // the next thing that is due; false: none is
    Card nextCard(bool isWished);
    void take(Place&, size_t hand, Card);
    unsigned choices(const Place&, size_t hand) const;
    unsigned guestsChoices() const; // now, or ahead of his turn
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
    Cards _wished; // what the guest and the dealer get before the shoe is asked, the last one first

    Cards _dealer;
    Hand _dealersHand; // with the hidden card
    bool _isRevealed = false;
    size_t _turn = 0, _hand = 0;
    bool _hasBegun = false; // this hand's turn
    Question _question;
    bool _hasActed = false; // a neighbour, since the last request

    const double _begun;
    double _told; // of the guest's chips
    int _wins = 0; // of his, in a row
    std::vector<Value> _people; // whom one may meet here
    std::vector<std::pair<double, const char*>> _replies; // on somebody's tongue
};

}

}
