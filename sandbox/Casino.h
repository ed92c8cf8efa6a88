#pragma once
#include "Plan.h"
#include "Routes.h"
#include "Secrets.h"
#include "Shelf.h"
#include "StoreKey.h"
#include "slots/Jackpot.h"
#include "time/Time.h"
#include <deque>
#include <ranges>
#include <set>

namespace house {

struct Visit {
    double time; // on the server's clock
    std::string path, fields; // of query and form, without secrets
    int status;
};

struct HouseRules {
    uint64_t seed = 1; // of all random generators
    bool hasTour = false; // new guests get planned first spins, a prize wheel on the first day, and quests
};

// The game server as one function: answers every request of the client. It needs no network; Doorway connects it to one.
class Casino {
public:
    Casino(const Shelf&, const Time&, HouseRules = {});

    Reply answer(const Request&);

    Plan& plan() { return _plan; }
    const Shelf& shelf() const { return _shelf; }
    void restock(const Shelf&); // new content; players get it when they next ask for it
    // The server's clock, in epoch milliseconds; all games use it. It runs evenly even when the computer's clock is changed, and
    // never goes back, because bets may be running. Each login moves it forward to the computer's time if that is ahead.
    double now() const;

    const std::deque<Visit>& visits() const { return _visits; } // the last 1000
    // Errors: unknown paths, exceptions in handlers, and errors that clients report. Tests expect none at the end.
    const std::vector<std::string>& faults() const { return _faults; }
    void fault(std::string text);

    const StoreKey storeKey;
    const HouseRules rules;

    std::map<std::string, Bytes, std::less<>> pictures; // uploaded by players, by path
    // The store's tokens of all credited purchases: each is credited once, for whichever account.
    std::set<std::string> creditedPurchases;

    std::map<int, Value> drinkKings; // by drink: the player who has won most with it

    Jackpot* jackpot(int machine); // with its current amount; null for machines without a jackpot

    // Guests.
    auto guests() { return std::views::values(_guests); } // all of them
    Guest* guest(std::string_view id);
    Guest* find(const std::function<bool(const Guest&)>& isMeant);
    // Creates a guest. Without an id, or if the id is taken, it gets the next free one.
    Guest& open(std::string id = {}, std::string network = "KESTRIMO_GAMES");
    // Logs the guest in, and returns the new session for the cookie. Former ones only get login tokens any more.
    // staysInGame: the client has only renewed the session, so the guest keeps seat and cards.
    std::string admit(Guest&, std::string device = {}, std::string_view formerSession = {}, bool staysInGame = false);
    struct Login {
        Guest* guest = nullptr; // null: the session is unknown
        std::string device;
    };
    Login loginOf(std::string_view session) const; // also of a former session
    Purses atStake(const Guest&) const; // what the guest has bet or paid in games that aren't over

private:
    friend class GuestBook;
    // The computer's time at which _time was 0, in epoch milliseconds.
    double timeBegan() const { return _time.epochMilliseconds() - _time.now() * 1000; }
    Reply serve(const Request&, const Mishap&);
    // Only a login brings what a new day has for the guest. A client that has stayed open since yesterday has to log in again,
    // but not before the guest rests, and rests for long if seated at a table: clients that return to the lobby then end the
    // game.
    bool isDue(const Guest&) const;
    void notePresence(Guest&, const Request&) const; // notes when the guest was last here, at a table, and active
    void bringNews(Guest&);
    void helpIfBroke(Guest&);
    Reply carryOut(const Routes::Route&, OpenTurn&, const Mishap&);
    Reply carryOutOnce(const Routes::Route&, OpenTurn&, const Mishap&);
    Reply close(Value keys, const OpenTurn&, const Mishap&) const; // adds what every answer contains

    // Requests with a number ("rrid") are carried out once, also if the client repeats them after logging in again. A repeated
    // one gets the stored reply.
    struct Numbered {
        std::set<std::string> done;
        std::deque<std::pair<std::string, Reply>> replies; // the last 64
    };

    Shelf _shelf;
    const Time& _time;
    double _timeBegan; // the epoch milliseconds at which the server's clock was 0; see now()
    Routes _routes;
    Plan _plan;
    std::map<std::string, Guest, std::less<>> _guests; // by id
    std::map<std::string, Login, std::less<>> _sessions;
    std::map<std::string, Numbered, std::less<>> _numbered; // by guest
    std::map<int, Jackpot> _jackpots;
    std::map<int, Value> _keptJackpots; // read from the file, and not asked for since
    std::deque<Visit> _visits;
    std::vector<std::string> _faults;
    int _release = 0;
    int _lastId = 1000;
};

}
