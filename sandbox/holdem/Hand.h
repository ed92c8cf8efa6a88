#pragma once
#include "Cards.h"
#include <map>
#include <optional>

namespace house::holdem {

struct Blinds {
    double small = 0, big = 0;
    bool isLimit = false; // bets have fixed sizes
};

// The rules of one hand: who may do what, and who wins which pot. Amounts are whole chips.
class Hand {
public:
    struct Player {
        int seat;
        double stack;
        std::array<Card, 2> cards = {};
        double bet = 0, paid = 0; // in this betting round, and in the whole hand
        bool hasFolded = false, hasActed = false;
    };
    enum class Street { Preflop, Flop, Turn, River };

    // Players are ordered by seat, at least two; the button is at one of them. Cards are dealt from the front of the deck: two
    // for each player, then the board.
    Hand(std::vector<Player>, int button, const Blinds&, std::vector<Card> deck);

    struct Move {
        enum Kind { Check, Call, Bet, Raise, AllIn, Fold } kind;
        int seat;
        double added, total; // taken from the stack; the whole bet of this round afterwards
        bool isLast = false; // nobody may raise any more
    };
    Move postBlind(bool isBig);
    // Whose turn it is; null when the betting round is over.
    const Player* actor() const { return _actor < _players.size() ? &_players[_actor] : nullptr; }
    // `amount` is the player's whole bet of this round. An impossible one becomes the nearest possible one: a call, the smallest
    // raise, or all their chips.
    Move bet(double amount);
    Move fold();
    bool giveUp(int seat); // folds out of turn; false if the player is all in or has already won

    double toMatch() const; // the whole bet with which the player whose turn it is can call
    double smallestRaise() const; // the least that must be added to that for a raise; 0: no raise is possible
    int bets() const { return _raises; } // full bets and raises of this round; in limit games the big blind counts
    int raises() const { return _raises - (_blinds.isLimit && _street == Street::Preflop); }

    // After a betting round.
    std::optional<Move> refund(); // returns the part of the highest bet that nobody has called
    struct Collected {
        int pot;
        double added, total;
    };
    std::vector<Collected> collect();
    std::vector<Card> dealBoard(); // deals the next street
    // All others have folded.
    bool isDecided() const
    {
        return countOf([](const Player&) { return true; }) == 1;
    }
    bool isRunOut() const; // several can win, but no two of them have chips left to bet
    bool isOver() const { return isDecided() || _street == Street::River; }

    struct Payment {
        int pot;
        double value;
        std::map<int, double> payouts; // by seat
        Value kickers; // the kicker that decided, if one did
    };
    std::vector<Payment> payments() const; // the last side pot first
    void empty(int pot) { _pots[size_t(pot)] = 0; } // call it once the pot is paid

    Street street() const { return _street; }
    const std::vector<Player>& players() const { return _players; }
    const Player* at(int seat) const;
    std::vector<Player> showdown() const; // who shows cards, in this order
    const std::vector<Card>& board() const { return _board; }
    std::vector<Card> cardsOf(const Player&) const; // including the board
    const std::vector<double>& pots() const { return _pots; }
    double inPlay() const; // all bets of this hand
    double unpaid() const; // the part of them that nobody has won yet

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
    bool isCapped() const; // the limit of bets in a limit game is reached
    bool canRaise(const Player&) const;
    void turnFrom(size_t place); // to the next player who must act
    Move put(Player&, double total, Move::Kind);
    std::vector<double> levels() const; // the bets up to which each side pot is filled

    std::vector<Player> _players;
    size_t _button, _actor;
    Blinds _blinds;
    std::vector<Card> _deck, _board;
    std::vector<double> _pots;
    Street _street = Street::Preflop;
    double _toMatch = 0, _step; // the highest bet of this round, and the last full raise
    int _raises = 0, _lastRaiser = 0; // _lastRaiser is a seat, or 0
};

}
