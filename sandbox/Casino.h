#pragma once
#include "Plan.h"
#include "Routes.h"
#include "Secrets.h"
#include "Shelf.h"
#include "StoreKey.h"
#include "slots/Jackpot.h"
#include "time/Time.h"
#include <deque>
#include <set>

namespace house {

struct Visit {
    double time; // on the house's clock
    std::string path, fields; // of query and form, without secrets
    int status;
};

struct HouseRules {
    uint64_t seed = 1; // of all dice
    bool hasTour = false; // new guests are led: by their first spins, a wheel and quests
};

// The house: one function that answers everything the game asks its servers.
class Casino {
public:
    Casino(const Shelf&, const Time&, HouseRules = {});

    Reply answer(const Request&);

    Plan& plan() { return _plan; }
    const Shelf& shelf() const { return _shelf; }
    // The one clock of the house and all its games, in epoch milliseconds. Whatever happens to the clock of this machine, it goes
    // on without a leap, and never back: chips may lie on a table. Only a login brings it to the calendar again, if that is
    // ahead.
    double now() const;

    const std::deque<Visit>& visits() const { return _visits; } // the last 1000
    // Unknown paths, handlers that failed, and what clients report. A scene ends by expecting none.
    const std::vector<std::string>& faults() const { return _faults; }
    void fault(std::string text);

    const StoreKey storeKey;
    const HouseRules rules;

    std::map<std::string, Bytes, std::less<>> pictures; // that players have uploaded, by path
    std::set<std::string> creditedPurchases; // by the store's tokens: each counts once, whoever brings it

    std::map<int, Value> drinkKings; // who has won most with each drink

    Jackpot* jackpot(int machine); // as it is now; none at most machines

    // Guests.
    Guest* guest(std::string_view id);
    Guest* find(const std::function<bool(const Guest&)>& isMeant);
    // A new one; without an id it gets the next free one.
    Guest& open(std::string id = {}, std::string network = "KESTRIMO_GAMES");
    std::string admit(Guest&); // logs the guest in; the session for the cookie
    Purses atStake(const Guest&) const; // in all games together

private:
    friend class GuestBook;
    double timeBegan() const { return _time.epochMilliseconds() - _time.now() * 1000; } // by the calendar
    Reply serve(const Request&, const std::optional<Mishap>&);
    void bringNews(Guest&) const;
    Reply carryOut(const Routes::Route&, OpenTurn&, const std::optional<Mishap>&);
    Reply close(Value keys, const OpenTurn&, const std::optional<Mishap>&) const; // puts the answer into its envelope

    // What a guest has asked for with a number, since his login. It is done once, however late it is asked for again.
    struct Numbered {
        std::set<std::string> done;
        std::deque<std::pair<std::string, Reply>> replies; // the last ones
    };

    const Shelf& _shelf;
    const Time& _time;
    double _timeBegan; // in epoch milliseconds
    Routes _routes;
    Plan _plan;
    std::map<std::string, Guest, std::less<>> _guests; // by id
    std::map<std::string, Guest*, std::less<>> _sessions;
    std::map<std::string, Numbered, std::less<>> _numbered; // by guest; without a name those who have not logged in
    std::map<int, Jackpot> _jackpots;
    std::map<int, Value> _keptJackpots; // of the book, until somebody asks for them
    std::deque<Visit> _visits;
    std::vector<std::string> _faults;
    int _release = 0;
    int _lastId = 1000;
};

}
