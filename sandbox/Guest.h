#pragma once
#include "Purses.h"
#include "Sales.h"
#include "Spending.h"
#include "base/Value.h"
#include "blackjack/CardPlayer.h"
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

// How long a player has played, in milliseconds: since his login, and today.
struct PlayTime {
    double login = 0, last = 0, session = 0, today = 0, day = 0;
};

// One player, in memory. What is kept when the house closes, GuestBook.cpp lists.
class Guest {
public:
    Guest(const Shelf&, std::string id, std::string network, double now, uint64_t seed = 1); // in epoch milliseconds

    const std::string id, network;
    std::string name = "Guest", email, networkId, picture;
    std::string password, loginToken; // locked, see Secrets.h
    std::string device; // whose own account it is
    std::string contextId, locale;
    std::string uploadKey; // of the picture that the storage expects from this player
    bool emailOptedIn = false; // hears the news by e-mail
    bool isNew = true; // until the first login is answered
    bool mayBeAskedForStars = true; // in the store

    double chips, zolts = 50, xp = 0;
    double victoryTokens = 0, entryTokens = 0; // won in tournaments; that open the door to one
    int tier = 1; // of the players club; it only rises
    int vipPoints = 0;
    Spending spending;
    Sales sales;
    double firstLogin, lastLogin, lastFreeChipsClaim, lastFreeChipsClaimAmount = 0;
    Value settings;
    PlayTime playTime;

    int level() const;
    double timeToFreeChips(double now) const; // in milliseconds; 0 or less: they wait
    void claimFreeChips(double now, bool asPending = false); // into the inbox
    void goBroke(double now); // chips for less, and some for nothing
    bool claimBustOutChips(double now); // false: he has taken them, or isn't broke
    bool hasBustOutChips = false;
    double lastBustOutChips = 0; // when he has taken them

    // Things without a state of their own, counted by the class and id of their spec.
    int count(std::string_view type, int id) const;
    void add(std::string_view type, int id, int count = 1);
    void collect(int collectible, int set, double now); // gives it, tells of it, and rewards a full set
    double* purse(std::string_view currency); // none for a currency that the house doesn't deal in

    void addBonus(const char* forWhat); // of the game's "profileBonuses"
    void grant(std::string_view currency, double amount); // with the next answer
    std::set<int> unlockedThemes;
    Value unlocked() const { return listOf(unlockedThemes); }

    // Company. Times in epoch milliseconds.
    bool hasFriends = false; // his network has told who they are
    std::map<std::string, std::map<int, double>> requestsSent; // to whom at the network, and of which kind
    Value requestsTo(const std::string& networkId) const; // when the last of each kind was sent
    std::vector<Value> letters; // from friends, of which some are still on their way; see features/Friends.cpp
    std::set<std::string> aboard; // friends who play because of him
    double lastProduct = 0; // of the request that he is about to send
    double lastSurprise = 0; // that a friend has sent by himself
    std::map<int, double> feedsSent; // by kind
    std::set<std::string> acceptedRequests;
    std::set<int> seenMessages; // of the day
    std::set<std::string> followedLinks; // into the game
    std::vector<Value>
        pendingRewards; // as the client's classes: {"_type": "AdminPendingReward", "created", "rewards": [{"amount"}]}
    Value winWheel(double now, bool levelUp); // a turn of the prize wheel, into his inbox
    double wheelTotal(const Value& wheel) const;
    double lastWheel = 0; // of the day; 0: none yet
    int wheelDays = 0; // in a row before that one
    int lastWheelLevel = 0; // of the last wheel for a new level that has turned
    void give(Value reward, double now); // into his inbox, and tells him
    void put(Value reward, double now); // there without a word
    void earnPoints(const char* activity, double now); // of the club; they wait there too
    void addPoints(int);
    void greet(double now); // before a login: the first one of a day earns points, and may find a sale
    Value takeReward(std::string_view type, double created); // none when it is not there

    std::map<std::string, double, std::less<>> counters; // "spins", "winnings" and "finds" since the first day
    bool hasQuests = false;
    std::map<int, Value> quests; // that have begun, by id; see Quests.h

    bool hasMissions = false; // on a day without them the wheel turns
    double missionDay = -1; // since 1970
    std::map<int, Value> missions; // of that day; see Missions.h
    std::map<int, double> subscriptions, subscriptionDays; // since when, and the last day that has paid; by package

    void count(double payout, bool isPaid, double now); // a spin
    double gain(double now) const; // at the machines, in this hour
    struct {
        double begun = 0, winnings = 0; // and what he had won before it
    } thisHour;

    std::map<std::string, std::string> profile; // what he says of himself, by field
    std::set<std::string> follows; // other players
    std::map<std::string, double> reports; // of others, by the day since 1970
    std::map<std::string, Value> chests; // by suit; see Chests.h
    std::set<std::string> filledChests; // of others, with his keys
    double lastChest = 0;

    // Gifts. Each of the last ones is {"timestamp", "rewards", "customMessage", "specId", "from", "to"}.
    std::vector<Value> giftsSent, giftsReceived;
    std::map<int, Value> offers; // that he has not answered
    int numOffers = 0;
    std::vector<Value> coming; // of neighbours, at its time: {"event", "time"} or {"reward", "time"}
    std::set<std::string> ignored; // players who can't write or give to him

    std::map<int, Value> pokerHands; // at each video poker machine; see features/VideoPoker.cpp

    void learn(double experience, double now); // and what a new level brings

    struct {
        double entries = 1; // for tournaments
        bool reBuysIn = false, topsUp = false;
        int hands = 0; // of the tour
        std::set<int> emojiPacks = {1, 2}; // the free ones, and what he has bought
        std::map<int, int> wins; // by tournament
        std::map<int, double> points;
        std::function<void()> served; // his table hears of new drinks; none
        std::function<Value()> running; // the tournament that goes on without him, as the client's "inGame"; none
    } holdem;

    SlotPlayer slots;
    CardPlayer cards;
    Drinks drinks;
    Random luck; // beside the machines

    struct {
        double beans = 60;
        bool isPlaying = false; // he has cards in a round
    } bingo;
    void refillBeans(); // nobody goes without a card for long
    bool hasWheelAtOnce = false; // and not only from his second day on

    std::map<size_t, int> newsHeard; // of the house's plan, and on which of his days
    int daysKnown(double now) const { return int((now - firstLogin) / 86'400'000); }
    int datesKnown(double now) const { return int(std::floor(now / 86'400'000) - std::floor(firstLogin / 86'400'000)); }
    void tell(Value event) { _events.push_back(std::move(event)); }
    Value takeEvents();

    Value identity() const;
    Value record() const; // as the client's player model takes it

private:
    friend class GuestBook;
    double wheelTime() const;
    Value medals() const; // at the poker tournaments, by their ids
    static Value listOf(const std::set<int>& ids);

    const Shelf& _shelf;
    std::map<std::string, std::map<int, int>, std::less<>> _things;
    std::vector<Value> _events;
    std::vector<std::pair<std::string, double>> _grants;
    int _numEarned = 0; // times
};

}
