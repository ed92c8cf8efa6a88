#pragma once
#include "base/Value.h"
#include <string>
#include <variant>

namespace house {

class Fields;
class Guest;
class Shelf;

const Value& tournamentSettings(const Shelf&, const char* game); // "slots" or "blackjack"

// How a guest pays for a tournament at slot machines or blackjack tables. The prizes depend on it.
struct TournamentEntry {
    static constexpr double usualPrice = 1000;

    // The one that the guest asks for, or the reason for a refusal.
    static std::variant<TournamentEntry, std::string_view> read(const Fields&, const Value& settings, Guest&);

    enum Kind { Classic, Premium, Token } kind = Classic;
    int id = 0; // of premium entries
    double tokens = 0; // entry tokens that the guest held when paying
    std::string currency = "CHIPS";
    double price = usualPrice;

    const char* name() const; // the client's "tournamentClass", by which it shows the prizes
    // What the guest wins, as clients read it; place 0: nothing, because they haven't played.
    Value result(const Value& settings, Value player, int place, double balance) const;
};

}
