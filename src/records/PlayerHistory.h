#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "records/Response.h"

// The server's records about a player's bets and purchases.
namespace dataModel {

struct PlayerCurrency : Record {
    double amount = 0;
    double totalPurchasedToday = 0, freeClaimedToday = 0, largestPurchasePrice = 0, lastFreeClaimAmount = 0;
    Date lastFreeClaim;
    static void describe(Describe<PlayerCurrency>&);
};

// One purchase.
struct Order : Record {
    std::string currency;
    double orderId = 0, productId = 0;
    double price = 0; // 0: it was free
    int32_t quantity = 0;
    double timestamp = unset; // epoch milliseconds
    static void describe(Describe<Order>&);
};

struct PlayerDay : Record {
    double chipsPurchased = 0;
    std::vector<Ref<const Order>> orders;
    Value victoryTokensEarned = Value::map();
    static void describe(Describe<PlayerDay>&);
};

struct PlayerHistory : Record {
    Dictionary<std::string, Ref<const PlayerDay>> days; // by date, such as "2012-09-05T00:00:00Z"
    static void describe(Describe<PlayerHistory>&);
};

struct ItemAmount : Record {
    std::string item;
    int32_t amount = 0;
    static void describe(Describe<ItemAmount>&);
};

// Base of answers that contain the player record.
struct PlayerResponse : Response {
    std::vector<std::string> experimentTags, blockedExperimentTags;
    bool emailOptedIn = false, showXPromo = false, isIpadPlayer = false;
    std::vector<double> legalSlotsBets;
    double defaultSlotsBet = 0;
    static void describe(Describe<PlayerResponse>&);
};

}
