#pragma once
#include "Cards.h"
#include <map>
#include <optional>

namespace house::holdem {

struct Blinds {
    double small = 0, big = 0;
    bool isLimit = false; // bets have fixed sizes
};

// One hand as plain rules: who may do what, and who gets which pot. It knows no clock and no names. All chips are whole.
class Hand {
public:
    struct Player {
        int seat;
        double stack;
        std::array<Card, 2> cards = {};
        double bet = 0, paid = 0; // in this round of betting; in the whole hand
        bool hasFolded = false, hasActed = false;
        bool isAllIn() const { return !hasFolded && stack == 0; }
    };
    enum class Street { Preflop, Flop, Turn, River };

    // Players by seat, at least two, with the button at one of them. What is dealt comes from the deck's front: two cards for
    // each player, then the board.
    Hand(std::vector<Player>, int button, const Blinds&, std::vector<Card> deck);

    struct Move {
        enum Kind { Check, Call, Bet, Raise, AllIn, Fold } kind;
        int seat;
        double added, total; // from the stack; the whole bet of this round afterwards
        bool isLast = false; // nobody may raise any more
    };
    Move postBlind(bool isBig);
    const Player* actor() const { return _actor < _players.size() ? &_players[_actor] : nullptr; } // none: this round is over
    // His whole bet of this round. What he can't mean becomes what comes nearest: a call, the smallest raise, all that he has.
    Move bet(double amount);
    Move fold();
    bool giveUp(int seat); // out of turn; false for one who has all in the pot, or has won it

    double toMatch() const; // the whole bet with which the one who acts stays in
    double smallestRaise() const; // what he must add to it at least; 0: he may only call
    int bets() const { return _raises; } // of this round, and full ones; with fixed ones the big blind is one
    int raises() const { return _raises - (_blinds.isLimit && _street == Street::Preflop); }
    int lastRaiser() const { return _lastRaiser; } // his seat; 0 for none

    // When a round is over.
    std::optional<Move> refund(); // of what nobody called
    struct Collected {
        int pot;
        double added, total;
    };
    std::vector<Collected> collect();
    std::vector<Card> dealBoard(); // the next street
    bool isDecided() const
    {
        return countOf([](const Player&) { return true; }) == 1;
    } // all others have folded
    bool isRunOut() const; // nobody can bet any more
    bool isOver() const { return isDecided() || _street == Street::River; }

    struct Payment {
        int pot;
        double value;
        std::map<int, double> payouts; // by seat
        Value kickers; // that decided it
    };
    std::vector<Payment> payments() const; // the last side pot first
    void empty(int pot) { _pots[size_t(pot)] = 0; } // once it is paid

    Street street() const { return _street; }
    const std::vector<Player>& players() const { return _players; }
    const Player* at(int seat) const;
    std::vector<Player> showdown() const; // who shows, in this order
    const std::vector<Card>& board() const { return _board; }
    std::vector<Card> cardsOf(const Player&) const; // with the board
    const std::vector<double>& pots() const { return _pots; }
    double inPlay() const; // all that has been bet
    double unpaid() const; // of that: pots and bets that nobody has got yet

private:
    template <class F> int countOf(F isMeant) const
    {
        int count = 0;
        for (const Player& player : _players)
            count += !player.hasFolded && isMeant(player);
        return count;
    }
    size_t after(size_t place) const { return (place + 1) % _players.size(); }
    double toMatch(const Player&) const;
    bool mustAct(const Player&) const;
    double fullRaise() const;
    bool isCapped() const; // fixed bets end somewhere
    bool canRaise(const Player&) const;
    void turnFrom(size_t place); // to the next one who must act
    Move put(Player&, double total, Move::Kind);
    std::vector<double> levels() const; // up to which each pot is filled by everybody

    std::vector<Player> _players;
    size_t _button, _actor;
    Blinds _blinds;
    std::vector<Card> _deck, _board;
    std::vector<double> _pots;
    Street _street = Street::Preflop;
    double _toMatch = 0, _step; // the highest bet; the last full raise
    int _raises = 0, _lastRaiser = 0;
};

}
