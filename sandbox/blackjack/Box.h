#pragma once
#include "Rules.h"

namespace house::blackjack {

// The hands of one player in a round, and the bets on them. Bets are taken from the player's purse, and what they win is paid
// into it.
struct Box {
    struct Played : Hand {
        Cards list = {};
        double bet = 0, added = 0; // the bet, and the part of it added by doubling
        bool isDone = false; // no more cards
        bool isSettled = false, isLost = false; // paid or lost; the dealer has taken the bet
    };
    std::vector<Played> hands = {}; // empty: the player sits this round out
    double staked = 0; // all bets
    double insurance = 0; // until it is decided

    bool isEmpty() const { return hands.empty(); }
    double atStake() const; // what isn't paid or lost yet
    unsigned choices(size_t hand, double purse, const TableRules&) const; // the allowed plays

    void bet(double amount, double& purse);
    void take(size_t hand, Card);
    void doubleDown(size_t hand, double& purse); // with less than the bet if the purse has no more
    size_t split(size_t hand, double& purse); // returns the new hand; both have one card
    double surrender(size_t hand, double& purse); // returns the half that is paid back

    // Insurance costs half the bet, and pays twice that if the dealer has a blackjack.
    double insure(double& purse); // returns its price; 0 if the purse has too little
    double endInsurance(bool isDealersBlackjack, double& purse); // returns what it pays
    double takeEvenMoney(double& purse); // for a blackjack, whatever the dealer has; returns the gain

    double settle(size_t hand, const Hand& dealer, const TableRules&, double& purse); // returns the gain; negative for a loss
};

}
