#pragma once
#include "base/Value.h"
#include <vector>

// Neighbours: simulated players from people.json.
namespace house {

class Casino;
class Guest;
class Shelf;

Value identity(const Value& person); // as the client reads any player's identity
// Sets the machine at which a neighbour plays now. It changes every hour.
Value strangerAt(Value person, double now);
Value neighbour(const Shelf&, std::string_view userId); // undefined if there is none with this id
double chipsOf(const Value& player); // that a neighbour owns
int clubTierOf(const Value& player); // in the players club
// The game in which a neighbour plays now: the guest's own one if they sit side by side.
Value gameOf(const Guest&, const Value& player);
// Neighbours whom a guest may meet in a game, each with a "player" record. Circles are lists of people.json: "people" has the
// friends, "others" strangers, "cardPlayers" those who only play hold'em, "bots" players that the server adds.
std::vector<Value> playersOf(const Shelf&, std::initializer_list<const char*> circles);
// Prepares news for a player: replaces {"person": "901"} by that neighbour's identity, and marks texts for Shelf::told(). If
// somebody plays as this neighbour, another one is taken instead.
Value addressedTo(Guest&, const Value&, Casino&);
// The friends a guest has on the social network: everybody else. Who plays in this house has their own "player" record, the
// others are simulated. Those without one don't play yet.
std::vector<Value> friendsOf(Casino&, const Guest&);
// Only those who write and give by themselves, without those whom the guest has blocked.
std::vector<Value> simulatedFriendsOf(Casino&, const Guest&);
Value personOf(const Guest&); // a guest among neighbours, with a "player" record
void tellFriends(Casino&, const Guest&, Value event); // those of this guest who play now
// "gameSpecId" and "gameId" of the game where others see the guest, and can join in.
Value placeOf(const Guest&);
// The guest with this id, or who plays as the neighbour with this id; null if there is none.
Guest* guestMeant(Casino&, std::string_view userId);
Guest* guestOnNetwork(Casino&, std::string_view networkId);

// The chat lines that neighbours share, by occasion: in German or English.
Value chatLines(const Shelf&, std::string_view locale);

}
