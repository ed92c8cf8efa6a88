#pragma once
#include "Exchange.h"
#include "Guest.h"
#include "Purses.h"
#include <functional>
#include <initializer_list>
#include <map>
#include <variant>

namespace house {

class Casino;

// Keys to add to the usual answer, or a complete reply.
using Answer = std::variant<Value, Reply>;

// A request that needs no login.
struct OpenTurn {
    Casino& casino;
    Guest* known; // the guest who asks; null if not logged in here
    const Request& request;
    std::string cookie = {}; // a new session for the client's cookie
    double after = 0; // seconds to wait before the answer is sent
    bool bringsNews = true; // false: the client reads no events in this answer, so they wait for the next one

    // Refuses the request. The message is the key of a text that players see, such as "{UI.refused_now}"; those that only a
    // broken client can meet are plain English.
    Value fail(std::string_view message, Value code = {}) const;
    Value unchanged() const { return Value::map({{"status", "UNCHANGED"}}); }
    Reply raw(Bytes body, std::string type = "application/octet-stream") const
    {
        return {.type = std::move(type), .body = std::move(body)};
    }
    Reply text(std::string body, std::string type = "text/plain") const { return raw(Bytes(std::move(body)), std::move(type)); }
};

struct Turn : OpenTurn {
    explicit Turn(const OpenTurn& turn)
        : OpenTurn(turn)
        , guest(*turn.known)
    {
    }
    Guest& guest;
};

// A game in which guests bet before the result is known.
struct Game {
    // What the guest has bet, by currency, as long as it isn't settled. If the server ends in the middle, it is paid back. Cards
    // that have lost and prizes that are paid don't count.
    std::function<Purses(const Guest&)> atStake = {};
    // Called when the guest logs in again without having left the game, and won't go on with it: ends the hand and pays out the
    // chips.
    std::function<void(Guest&, double now)> sendHome = {};
    // Called afterwards if the client has just started: it doesn't know the guest's seat, so nobody shall wait for them there.
    std::function<void(Guest&)> clearSeat = {};
    // Called for each guest with every request of anybody: a game that they have left may be over, and owe them a prize.
    std::function<void(Guest&, double now)> playOn = {};
};

// All paths that the server answers, and all games. Each file of features/ adds its own.
class Routes {
public:
    using Open = std::function<Answer(OpenTurn&)>;

    void post(std::string path, std::function<Answer(Turn&)>); // for players who are logged in
    void open(std::string path, Open); // for everybody, with any method
    void quiet(std::initializer_list<const char*> paths); // answered with an empty "OK"
    void game(Game game) { _games.push_back(std::move(game)); }

    struct Route {
        Open answer;
        bool isOpen;
    };
    const Route* find(const Request&) const;
    const std::vector<Game>& games() const { return _games; }

private:
    std::map<std::string, Route, std::less<>> _routes;
    std::vector<Game> _games;
};

// Takes the price of a CurrencyPurchasableSpec. Returns the refusal if the guest can't pay; `share` is the part of the price that
// is due.
std::optional<Value> pay(Turn&, const Value& spec, std::string_view currency, double share = 1);

// What the guest writes in a chat. Empty: nothing, or too much.
std::string_view chatLine(const Turn&);

// Calls all files of features/: Lobby.cpp has serveLobby(Routes&). CMake generates the list.
void serveFeatures(Routes&);

}
