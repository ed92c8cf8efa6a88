#pragma once
#include "base/Value.h"
#include <vector>

// The invented neighbours.
namespace house {

class Shelf;

Value identity(const Value& person); // as the client takes a player's
// What those who are no friends do now: they change their machine from hour to hour, and play more from day to day.
Value strangerAt(Value person, double now);
Value neighbour(const Shelf&, std::string_view userId); // a person, with what he is as a player; none for a stranger
// Whom one may meet while playing, with what each is as a player. Circles: "people" are friends, "others", "bots" the house's
// own.
std::vector<Value> playersOf(const Shelf&, std::initializer_list<const char*> circles);
// News as a player hears them: {"person": "901"} anywhere in them becomes the identity of that player, "{Virals.hello}" a text.
Value toldIn(std::string_view locale, const Value&, const Shelf&);

}
