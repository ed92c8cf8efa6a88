#pragma once
#include "Kept.h"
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
    double login = 0, last = 0, session = 0;
    double today = kept("playedThatDay", today), day = kept("playingDay", day);
};

// One player. What is kept("by its name", ...) stays when the house closes.
class Guest : public Kept {
public:
    Guest(const Shelf&, std::string id, std::string network, double now, uint64_t seed = 1); // in epoch milliseconds

    const std::string id, network;
    std::string name = kept("name", name, "Guest"), email = kept("email", email), networkId = kept("networkId", networkId),
                picture = kept("picture", picture);
    std::string password = kept("password", password), loginToken = kept("loginToken", loginToken); // locked, see Secrets.h
    std::string device = kept("device", device); // whose own account it is
    std::string contextId, locale = kept("locale", locale);
    std::string uploadKey; // of the picture that the storage expects from this player
    bool emailOptedIn = kept("emailOptedIn", emailOptedIn); // hears the news by e-mail
    bool isNew = kept("isNew", isNew, true); // until the first login is answered
    bool mayBeAskedForStars = kept("mayBeAskedForStars", mayBeAskedForStars, true); // in the store

    double chips = kept("chips", chips), zolts = kept("zolts", zolts, 50), xp = kept("xp", xp);
    double victoryTokens = kept("victoryTokens", victoryTokens),
           entryTokens = kept("entryTokens", entryTokens); // won in tournaments; that open the door to one
    int tier = kept("tier", tier, 1); // of the players club; it only rises
    int vipPoints = kept("vipPoints", vipPoints);
    Spending spending;
    Sales sales;
    double firstLogin = kept("firstLogin", firstLogin), lastLogin = kept("lastLogin", lastLogin),
           lastFreeChipsClaim = kept("lastFreeChipsClaim", lastFreeChipsClaim),
           lastFreeChipsClaimAmount = kept("lastFreeChipsClaimAmount", lastFreeChipsClaimAmount);
    Value settings = kept("settings", settings);
    PlayTime playTime;

    int level() const;
    double timeToFreeChips(double now) const; // in milliseconds; 0 or less: they wait
    void claimFreeChips(double now, bool asPending = false); // into the inbox
    void goBroke(double now); // chips for less, and some for nothing
    bool claimBustOutChips(double now); // false: he has taken them, or isn't broke
    bool hasBustOutChips = kept("hasBustOutChips", hasBustOutChips);
    double lastBustOutChips = kept("lastBustOutChips", lastBustOutChips); // when he has taken them

    // Things without a state of their own, counted by the class and id of their spec.
    int count(std::string_view type, int id) const;
    void add(std::string_view type, int id, int count = 1);
    void collect(int collectible, int set, double now); // gives it, tells of it, and rewards a full set
    double* purse(std::string_view currency); // none for a currency that the house doesn't deal in

    void addBonus(const char* forWhat); // of the game's "profileBonuses"
    void grant(std::string_view currency, double amount); // with the next answer
    std::set<int> unlockedThemes = kept("unlockedThemes", unlockedThemes);
    Value unlocked() const { return listOf(unlockedThemes); }

    // Company. Times in epoch milliseconds.
    bool hasFriends = kept("hasFriends", hasFriends); // his network has told who they are
    std::map<std::string, std::map<int, double>> requestsSent
        = kept("requestsSent", requestsSent); // to whom at the network, and of which kind
    Value requestsTo(const std::string& networkId) const; // when the last of each kind was sent
    std::vector<Value> letters
        = kept("letters", letters); // from friends, of which some are still on their way; see features/Friends.cpp
    std::set<std::string> aboard = kept("aboard", aboard); // friends who play because of him
    double lastProduct = 0; // of the request that he is about to send
    double lastSurprise = kept("lastSurprise", lastSurprise); // that a friend has sent by himself
    std::map<int, double> feedsSent = kept("feedsSent", feedsSent); // by kind
    std::set<std::string> acceptedRequests = kept("acceptedRequests", acceptedRequests);
    std::set<int> seenMessages = kept("seenMessages", seenMessages); // of the day
    std::set<std::string> followedLinks = kept("followedLinks", followedLinks); // into the game
    std::vector<Value> pendingRewards = kept("pendingRewards",
        pendingRewards); // as the client's classes: {"_type": "AdminPendingReward", "created", "rewards": [{"amount"}]}
    Value winWheel(double now, bool levelUp); // a turn of the prize wheel, into his inbox
    double wheelTotal(const Value& wheel) const;
    double lastWheel = kept("lastWheel", lastWheel); // of the day; 0: none yet
    int wheelDays = kept("wheelDays", wheelDays); // in a row before that one
    int lastWheelLevel = kept("lastWheelLevel", lastWheelLevel); // of the last wheel for a new level that has turned
    void give(Value reward, double now); // into his inbox, and tells him
    void put(Value reward, double now); // there without a word
    void earnPoints(const char* activity, double now); // of the club; they wait there too
    void addPoints(int);
    void greet(double now); // before a login: the first one of a day earns points, and may find a sale
    Value takeReward(std::string_view type, double created); // none when it is not there

    std::map<std::string, double, std::less<>> counters
        = kept("counters", counters); // "spins", "winnings" and "finds" since the first day
    bool hasQuests = false;
    std::map<int, Value> quests = kept("quests", quests); // that have begun, by id; see Quests.h

    bool hasMissions = kept("hasMissions", hasMissions); // on a day without them the wheel turns
    double missionDay = kept("missionDay", missionDay, -1); // since 1970
    std::map<int, Value> missions = kept("missions", missions); // of that day; see Missions.h
    std::map<int, double> subscriptions = kept("subscriptions", subscriptions),
                          subscriptionDays
        = kept("subscriptionDays", subscriptionDays); // since when, and the last day that has paid; by package

    void count(double payout, bool isPaid, double now); // a spin
    void countRound(bool isWon); // of any other game
    std::string onlyGame = kept("onlyGame", onlyGame); // that his client offers; none: there are several
    bool isMeant(const Value& task) const; // some quests and missions are for "slots", some for the "tables"
    double gain(double now) const; // at the machines, in this hour
    struct {
        double begun = kept("hour", begun), winnings = kept("wonBeforeIt", winnings); // and what he had won before it
    } thisHour;

    std::map<std::string, std::string> profile = kept("profile", profile); // what he says of himself, by field
    std::set<std::string> follows = kept("follows", follows); // other players
    std::map<std::string, double> reports = kept("reports", reports); // of others, by the day since 1970
    std::map<std::string, Value> chests = kept("chests", chests); // by suit; see Chests.h
    std::set<std::string> filledChests = kept("filledChests", filledChests); // of others, with his keys
    double lastChest = kept("lastChest", lastChest);

    // Gifts. Each of the last ones is {"timestamp", "rewards", "customMessage", "specId", "from", "to"}.
    std::vector<Value> giftsSent = kept("giftsSent", giftsSent), giftsReceived = kept("giftsReceived", giftsReceived);
    std::map<int, Value> offers = kept("offers", offers); // that he has not answered
    int numOffers = kept("numOffers", numOffers);
    std::vector<Value> coming = kept("coming", coming); // of neighbours, at its time: {"event", "time"} or {"reward", "time"}
    std::set<std::string> ignored = kept("ignored", ignored); // players who can't write or give to him

    std::map<int, Value> pokerHands = kept("pokerHands", pokerHands); // at each video poker machine; see features/VideoPoker.cpp

    void learn(double experience, double now); // and what a new level brings

    struct {
        double entries = kept("holdemEntries", entries, 1); // for tournaments
        bool reBuysIn = kept("holdemReBuysIn", reBuysIn), topsUp = kept("holdemTopsUp", topsUp);
        int hands = kept("holdemHands", hands); // of the tour
        std::set<int> emojiPacks = kept("emojiPacks", emojiPacks, {1, 2}); // the free ones, and what he has bought
        std::map<int, int> wins = kept("holdemWins", wins); // by tournament
        std::map<int, double> points = kept("cupPoints", points);
        std::function<void()> served; // his table hears of new drinks; none
        std::function<Value()> running; // the tournament that goes on without him, as the client's "inGame"; none
    } holdem;

    SlotPlayer slots;
    CardPlayer cards;
    Drinks drinks;
    Random luck; // beside the machines

    struct {
        double beans = kept("bingoBeans", beans, 60);
        bool isPlaying = false; // he has cards in a round
    } bingo;
    void refillBeans(); // nobody goes without a card for long
    bool hasWheelAtOnce = false; // and not only from his second day on

    std::map<size_t, int> newsHeard = kept("newsHeard", newsHeard); // of the house's plan, and on which of his days
    int daysKnown(double now) const { return int((now - firstLogin) / 86'400'000); }
    int datesKnown(double now) const { return int(std::floor(now / 86'400'000) - std::floor(firstLogin / 86'400'000)); }
    void tell(Value event) { _events.push_back(std::move(event)); }
    Value takeEvents();

    Value identity() const;
    Value record() const; // as the client's player model takes it

private:
    double wheelTime() const;
    Value medals() const; // at the poker tournaments, by their ids
    static Value listOf(const std::set<int>& ids);

    const Shelf& _shelf;
    std::map<std::string, std::map<int, int>, std::less<>> _things = kept("things", _things);
    std::vector<Value> _events;
    std::vector<std::pair<std::string, double>> _grants;
    int _numEarned = kept("numEarned", _numEarned); // times
};

}
