#pragma once
#include "Access.h"
#include "Chests.h"
#include "Counters.h"
#include "Friends.h"
#include "GiftBook.h"
#include "Inbox.h"
#include "Kept.h"
#include "Missions.h"
#include "PrizeWheel.h"
#include "Profile.h"
#include "Purses.h"
#include "Quests.h"
#include "Sales.h"
#include "Spending.h"
#include "Subscriptions.h"
#include "base/Value.h"
#include "bingo/BingoPlayer.h"
#include "blackjack/CardPlayer.h"
#include "holdem/HoldemPlayer.h"
#include "slots/Drinks.h"
#include "slots/SlotPlayer.h"
#include <cmath>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace house {

class Shelf;

// How long a player has played, in milliseconds: since his last break, and today.
struct PlayTime {
    double last = kept("lastPlayed", last), session = kept("playedSinceBreak", session);
    bool isResting = kept("isResting", isResting); // since `last` he may not play
    double today = kept("playedThatDay", today), day = kept("playingDay", day);
};

// One player's account. Members with kept("name", ...) are stored in the file of guests under that name. "Neighbours" are
// simulated players, who have no Guest. All times are epoch milliseconds.
class Guest : public Kept {
public:
    Guest(const Shelf&, std::string id, std::string network, double now, uint64_t seed = 1); // in epoch milliseconds

    const std::string id, network;
    std::string name = kept("name", name, "Guest"), networkId = kept("networkId", networkId), picture = kept("picture", picture),
                locale = kept("locale", locale);
    Access access;
    Profile profile;
    std::string uploadKey; // the path at which the storage accepts a picture from this player
    bool mayBeAskedForStars = kept("mayBeAskedForStars", mayBeAskedForStars, true); // to rate the game in the store

    double chips = kept("chips", chips), zolts = kept("zolts", zolts, 50), xp = kept("xp", xp);
    // Victory tokens are won in tournaments, entry tokens pay for one.
    double victoryTokens = kept("victoryTokens", victoryTokens), entryTokens = kept("entryTokens", entryTokens);
    int tier = kept("tier", tier, 1); // of the players club; it never falls
    int vipPoints = kept("vipPoints", vipPoints);
    Spending spending;
    Sales sales;
    double firstLogin = kept("firstLogin", firstLogin), lastLogin = kept("lastLogin", lastLogin),
           lastFreeChipsClaim = kept("lastFreeChipsClaim", lastFreeChipsClaim),
           lastFreeChipsClaimAmount = kept("lastFreeChipsClaimAmount", lastFreeChipsClaimAmount);
    Value settings = kept("settings", settings);
    PlayTime playTime;
    double lastHeard = 0; // when his client has asked for something
    double lastAct = 0; // when it was the player himself who did something
    double lastAtTable = 0; // when his client has asked for the news of a table, machine or hall
    bool isHere(double now) const { return now - lastHeard < 2 * 60'000; }

    int level() const;
    double timeToFreeChips(double now) const; // milliseconds; 0 or less: they can be claimed
    void claimFreeChips(double now, bool asPending = false); // asPending: they go to the inbox
    // What another round costs him at least where he is, in chips. 0: he has one in play, or still looks at it. All games say
    // this of their guests; the casino offers help to whoever can't pay so much. See Casino::helpIfBroke().
    static constexpr double cheapestSpin = 20;
    double nextRound = cheapestSpin;
    double helped = 0; // when he was offered help, since he has no chips any more or has come without any; 0: he wasn't
    void goBroke(double now); // offers packages at a discount, and free chips once in four hours
    bool isDueBustOutChips(double now) const;
    bool claimBustOutChips(double now); // false if none are offered
    bool hasBustOutChips = kept("hasBustOutChips", hasBustOutChips);
    double lastBustOutChips = kept("lastBustOutChips", lastBustOutChips); // when they were last claimed

    // Items that are only counted, by the class and id of their spec.
    int count(std::string_view type, int id) const;
    void add(std::string_view type, int id, int count = 1);
    // Adds it, sends the client's events, and pays the reward of a completed set.
    void collect(int collectible, int set, double now);
    double* purse(std::string_view currency); // null for an unknown currency

    void addBonus(const char* forWhat); // pays an amount of the settings' "profileBonuses"
    // Is added with the next answer, which also tells the client. `title`: a text's key; empty: it is a gift.
    void grant(std::string_view currency, double amount, std::string_view title = {});
    double chipsWithGrants() const;
    std::set<int> unlockedThemes = kept("unlockedThemes", unlockedThemes);
    Value unlocked() const { return listOf(unlockedThemes); }
    Value openSpecs() const; // slot machines are unlocked by their theme, bingo halls by their id

    Friends friends;
    std::set<int> seenMessages = kept("seenMessages", seenMessages); // ids of the messages of the day
    double lastAd = kept("lastAd", lastAd); // when he last saw one for another game
    std::set<std::string> followedLinks = kept("followedLinks", followedLinks); // each is rewarded once
    Inbox inbox;
    PrizeWheel wheel;
    void give(Value reward, double now); // puts it into the inbox and tells the client
    void put(Value reward, double now); // puts it there without telling the client
    // Points of the players club, into the inbox. With friends: once for each of them, and the first one is named.
    void earnPoints(const char* activity, double now, const std::vector<Value>& friends = {});
    void addPoints(int);
    void greet(double now); // for a login: the first one of a day earns club points, and on some days starts a sale
    Value takeReward(std::string_view type, double created, double now); // undefined if it isn't in the inbox

    Counters counters;
    Quests quests;
    Missions missions;
    Subscriptions subscriptions;
    Chests chests;

    std::string onlyGame = kept("onlyGame", onlyGame); // the only game that his client offers; empty: several
    bool hasSlots() const;
    bool isMeant(const Value& task) const; // quests and missions at tables are for players without slot machines

    GiftBook gifts;

    // The current hand at each video poker machine; see features/VideoPoker.cpp.
    std::map<int, Value> pokerHands = kept("pokerHands", pokerHands);

    void learn(double experience, double now); // adds experience; a new level brings a wheel and club points

    SlotPlayer slots;
    CardPlayer cards;
    HoldemPlayer holdem;
    BingoPlayer bingo;
    // Where he has last played cards, as the client's "lastGame"; undefined if he was at a machine since.
    Value lastTable = kept("lastTable", lastTable);
    Drinks drinks;
    // At a card table: takes a sip, books what it wins, and tells the clients there. True if a glass is empty now.
    bool sipDrinks(int seat, const std::function<void(const std::string& act, Value fields)>& tell,
        const std::function<void(Guest&, const Value& drink)>& drinkWon);
    Random luck; // for everything but slot machines and card tables

    // By place in Plan::news(), with the day since his first login.
    std::map<size_t, int> newsHeard = kept("newsHeard", newsHeard);
    int daysKnown(double now) const { return int((now - firstLogin) / 86'400'000); }
    int datesKnown(double now) const { return int(std::floor(now / 86'400'000) - std::floor(firstLogin / 86'400'000)); }
    void tell(Value event);
    Value takeEvents();
    int numUnread(std::string_view sender) const; // direct messages from this player that the client hasn't got yet

    Value identity() const;
    Value record() const; // as the client's player model reads it

private:
    static Value listOf(const std::set<int>& ids);

    const Shelf& _shelf;
    std::map<std::string, std::map<int, int>, std::less<>> _things = kept("things", _things);
    std::vector<Value> _events = kept("events", _events), _grants = kept("grants", _grants);
    int _numEarned = kept("numEarned", _numEarned); // club points earned, counted for the ids of rewards
};

}
