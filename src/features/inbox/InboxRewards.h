#pragma once
#include "base/Dictionary.h"
#include "records/PendingReward.h"
#include "records/PlayerIdentity.h"

// Rewards that only the inbox distinguishes.
namespace dataModel {

// A friend has accepted the player's invitation.
struct InviteReward : PendingReward {
    std::string networkId = "0"; // the friend's id at the network
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.InviteReward"; }
    static void describe(Describe<InviteReward>&);
};

// The player has reached a level in another game of the makers.
struct IncentivePendingReward : PendingReward {
    int32_t level = 0, amount = 0;
    std::string product; // "BINGO"
    std::string rewardIcon() const;
    std::string friendlyName() const;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.IncentivePendingReward"; }
    static void describe(Describe<IncentivePendingReward>&);
};

// Points of the players club.
struct VIPPendingReward : PendingReward {
    std::string earningType; // "dayOfPlay" ...
    int32_t points = 0;
    Dictionary<std::string, std::string> reasonData; // "friendName", "friendImage"
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.VIPPendingReward"; }
    static void describe(Describe<VIPPendingReward>&);
};

struct TournamentPendingReward : PendingReward {
    int32_t place = 0;
    double chips = unset;
    uint32_t feedId = 0; // the story that the player can publish about it; 0: none
    std::string gameType; // "BLACKJACK", "SLOTS" or "POKER"
    bool equals(const PendingReward&) const override; // true if both have the same feedId
    std::string toString() const override;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.TournamentPendingReward"; }
    static void describe(Describe<TournamentPendingReward>&);
};

struct TournamentTokenPendingReward : PendingReward {
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.TournamentTokenPendingReward"; }
    static void describe(Describe<TournamentTokenPendingReward>&);
};

// An entry to a poker tournament.
struct SNGEntryPendingReward : PendingReward {
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.SNGEntryPendingReward"; }
    static void describe(Describe<SNGEntryPendingReward>&);
};

// The daily reward for a completed collection.
struct DailyCCPendingReward : PendingReward {
    int32_t specId = 0, collectionId = 0; // specId: the reward set
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.collectibles.DailyCCPendingReward"; }
    static void describe(Describe<DailyCCPendingReward>&);
};

// Thanks for a key to a friend's mystery chest.
struct MysteryBoxKeyGiverPendingReward : PendingReward {
    std::vector<Ref<const GrantableGeneric>> rewards;
    Ref<const PlayerIdentity> chestOwner;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.MysteryBoxKeyGiverPendingReward"; }
    static void describe(Describe<MysteryBoxKeyGiverPendingReward>&);
};

}
