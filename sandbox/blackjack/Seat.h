#pragma once
#include "../Guest.h"
#include "Box.h"
#include <optional>

namespace house::blackjack {

// A seat at the table.
struct Seat {
    int number = 0;
    Value who = {}; // as the client reads a player's identity; none: the seat is free
    Guest* guest = nullptr;
    Box box = {};
    double stack = 0, xp = 0; // of a neighbour; in a tournament guests play with the stack, too
    bool isInTournament = false;
    int rank = 0; // in the tournament

    bool isFree() const { return who.isNone(); }
    bool isNeighbour() const { return !isFree() && !guest; }
    double& chips() { return guest && !isInTournament ? guest->chips : stack; }
    double chips() const { return const_cast<Seat*>(this)->chips(); }

    // Guests.
    double seen = 0; // when their client last asked for the table
    bool isAway = false; // their client is silent: nobody waits for them
    bool isReady = false; // for the next round
    int missed = 0; // rounds in a row without a bet
    bool isComing = false; // their client doesn't show the table yet
    std::optional<bool> insures; // their answer
    double told = 0; // their chips as the clients know them
    bool hasOtherDrinks = false; // than the other clients show
    int wins = 0; // in a row

    // Neighbours.
    enum Habit { Careful, Lively, AbsentMinded } habit = Careful;
    int roundsLeft = 0; // before they go
    bool hasJustWon = false;
    double acts = 0; // when they bet or play
};

}
