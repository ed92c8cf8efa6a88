#pragma once
#include "Exchange.h"
#include "Guest.h"
#include <functional>
#include <initializer_list>
#include <map>
#include <variant>

namespace house {

class Casino;

// The keys that the envelope takes in, or a reply as it stands.
using Answer = std::variant<Value, Reply>;

// What a handler works with when nobody needs to be logged in.
struct OpenTurn {
    Casino& casino;
    Guest* known; // who asks; none before the first login
    const Request& request;
    std::string cookie = {}; // the new session, for the client to keep
    double after = 0; // seconds until the answer goes out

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

// A game that takes something from its guests before it is decided what they get for it.
struct Game {
    // What lies on its table of the guest's, by currency. When the house closes in the middle, or falls, he finds it in his
    // purses again. Cards that are played out and prizes that are paid have no part in it.
    std::function<Purses(const Guest&)> atStake = {};
    // The guest has gone without a word, and logs in anew: his hand is played to its end, and his chips come home.
    std::function<void(Guest&, double now)> sendHome = {};
};

// Which path is whose, and which games are played. Each feature adds its own.
class Routes {
public:
    using Open = std::function<Answer(OpenTurn&)>;

    void post(std::string path, std::function<Answer(Turn&)>); // for players who are logged in
    void open(std::string path, Open); // for everybody, with any method
    void quiet(std::initializer_list<const char*> paths); // the envelope says it all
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

// The guest pays for what a spec of the kind CurrencyPurchasableSpec sells, or hears why he can't.
std::optional<Value> pay(Turn&, const Value& spec, std::string_view currency, double share = 1);

// All files of features/: Lobby.cpp has serveLobby(Routes&). The build writes the list.
void serveFeatures(Routes&);

}
