#pragma once
#include "base/Value.h"
#include <vector>

// Neighbours: simulated players from people.json.
namespace house {

class Shelf;

Value identity(const Value& person); // as the client reads any player's identity
// Sets the machine at which a neighbour plays now. It changes every hour.
Value strangerAt(Value person, double now);
Value neighbour(const Shelf&, std::string_view userId); // undefined if there is none with this id
// Neighbours whom a guest may meet in a game, each with a "player" record. Circles are lists of people.json: "people" has the
// friends, "others" strangers, "bots" players that the server adds.
std::vector<Value> playersOf(const Shelf&, std::initializer_list<const char*> circles);
// Prepares news for a player: replaces {"person": "901"} by that neighbour's identity, and "{Virals.hello}" by a translated text.
Value toldIn(std::string_view locale, const Value&, const Shelf&);
// The chat lines that neighbours share, by occasion: in German or English.
Value chatLines(const Shelf&, std::string_view locale);

}
