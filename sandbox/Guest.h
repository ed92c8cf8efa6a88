#pragma once
#include "bingo/BingoPlayer.h"
#include "blackjack/CardPlayer.h"
#include "guest/Access.h"
#include "guest/Chests.h"
#include "guest/Club.h"
#include "guest/Counters.h"
#include "guest/FreeChips.h"
#include "guest/Friends.h"
#include "guest/GiftBook.h"
#include "guest/Inbox.h"
#include "guest/Missions.h"
#include "guest/PlayTime.h"
#include "guest/PrizeWheel.h"
#include "guest/Profile.h"
#include "guest/Quests.h"
#include "guest/Sales.h"
#include "guest/Seen.h"
#include "guest/Spending.h"
#include "guest/Subscriptions.h"
#include "holdem/HoldemPlayer.h"
#include "slots/Drinks.h"
#include "slots/SlotPlayer.h"
#include <cmath>

namespace house {

class Shelf;

// One player's account. Each topic has a struct in a file of its own, with the functions that belong to it. Those that need only
// their topic are members, such as guest.club.add(). Others are free: earnPoints(guest, ...) also fills the inbox. What the file
// of guests stores is marked there with kept("name", ...). "Neighbours" are simulated players, who have no Guest. All times are
// epoch milliseconds.
class Guest : public Kept {
public:
    Guest(const Shelf&, std::string id, std::string network, double now, uint64_t seed = 1);

    // Who the player is, and whom they know.
    const std::string id, network;
    std::string name = kept("name", name, "Guest"), networkId = kept("networkId", networkId), picture = kept("picture", picture),
                locale = kept("locale", locale);
    Value settings = kept("settings", settings);
    Access access;
    Profile profile;
    Friends friends;
    GiftBook gifts;
    Value identity() const;
    Value record() const; // the whole account, as the client's player model reads it

    // What the player owns.
    double chips = kept("chips", chips), zolts = kept("zolts", zolts, 50), xp = kept("xp", xp);
    // Victory tokens are won in tournaments, entry tokens pay for one.
    double victoryTokens = kept("victoryTokens", victoryTokens), entryTokens = kept("entryTokens", entryTokens);
    double* purse(std::string_view currency); // null for an unknown currency
    void addBonus(const char* forWhat); // pays an amount of the settings' "profileBonuses"
    int level() const;
    void learn(double experience, double now); // adds experience; a new level brings a wheel and club points
    // Items that are only counted, by the class and id of their spec.
    int count(std::string_view type, int id) const;
    void add(std::string_view type, int id, int count = 1);
    std::set<int> unlockedThemes = kept("unlockedThemes", unlockedThemes);
    Value unlocked() const;
    Value openSpecs() const; // slot machines are unlocked by their theme, bingo halls by their id

    // What the player buys, and gets for free.
    Spending spending;
    Sales sales;
    Subscriptions subscriptions;
    Club club;
    FreeChips freeChips;
    Help help;

    // What the player does, and what it brings.
    Counters counters;
    Quests quests;
    Missions missions;
    Chests chests;
    PrizeWheel wheel;

    // What the player is told.
    Inbox inbox;
    void give(Value reward, double now); // puts it into the inbox and tells the client
    void put(Value reward, double now); // puts it there without telling the client
    Value takeReward(std::string_view type, double created, double now); // undefined if it isn't in the inbox
    Seen seen;
    void tell(Value event);
    Value takeEvents();
    int numUnread(std::string_view sender) const; // direct messages from this player that the client hasn't got yet
    // Is added with the next answer, which also tells the client. `title`: a text's key; empty: it is a gift.
    void grant(std::string_view currency, double amount, std::string_view title = {});
    double chipsWithGrants() const;

    // The games.
    SlotPlayer slots;
    CardPlayer cards;
    HoldemPlayer holdem;
    BingoPlayer bingo;
    std::map<int, Value> pokerHands = kept("pokerHands", pokerHands); // at video poker, by machine; see features/VideoPoker.cpp
    // Where the player has last played cards, as the client's "lastGame"; undefined if they were at a machine since.
    Value lastTable = kept("lastTable", lastTable);
    Random luck; // for everything but slot machines and card tables
    Drinks drinks;
    // What another round costs at least where the guest is, in chips. 0: one is in play, or they still look at it. All games
    // say this of their guests; the casino offers help to whoever can't pay so much. See Casino::helpIfBroke().
    static constexpr double cheapestSpin = 20;
    double nextRound = cheapestSpin;
    std::string onlyGame = kept("onlyGame", onlyGame); // the only game that the client offers; empty: several
    bool hasSlots() const;
    bool isMeant(const Value& task) const; // quests and missions at tables are for players without slot machines

    // When the player is here.
    double firstLogin = kept("firstLogin", firstLogin), lastLogin = kept("lastLogin", lastLogin);
    PlayTime playTime;
    double lastHeard = 0; // when the client has asked for something
    double lastAct = 0; // when it was the player who did something
    double lastAtTable = 0; // when the client has asked for the news of a table, machine or hall
    bool isHere(double now) const { return now - lastHeard < 2 * 60'000; }
    int daysKnown(double now) const { return int((now - firstLogin) / 86'400'000); }
    int datesKnown(double now) const { return int(std::floor(now / 86'400'000) - std::floor(firstLogin / 86'400'000)); }
    void greet(double now); // for a login: the first one of a day earns club points, and on some days starts a sale

private:
    const Shelf& _shelf;
    std::map<std::string, std::map<int, int>, std::less<>> _things = kept("things", _things);
    std::vector<Value> _events = kept("events", _events), _grants = kept("grants", _grants);
};

}
