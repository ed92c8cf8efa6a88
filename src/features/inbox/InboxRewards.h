#pragma once
#include "base/Dictionary.h"
#include "records/PendingReward.h"
#include "records/PlayerIdentity.h"

// Rewards that only the inbox distinguishes.
namespace dataModel {

// A friend has accepted the player's invitation.
struct InviteReward : PendingReward {
    std::string playerId, networkId = "0"; // the friend's ids at the game server and at the network
    uint32_t rewardAmount = 0, bonusAmount = 0; // chips
    int32_t currentCount = 0, maxInvites = 10; // friends who have accepted so far, and how many of them count
    bool equals(const PendingReward&) const override; // true if both are for the same friend
    std::string toString() const override;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.InviteReward"; }
    static void describe(Describe<InviteReward>&);
};

// The player has reached a level in another game of the makers.
struct IncentivePendingReward : PendingReward {
    int32_t level = 0, amount = 0;
    std::string product; // "BINGO"
    Value rewards;
    bool equals(const PendingReward&) const override; // true if both are for the same level of the same game
    std::string rewardIcon() const;
    std::string friendlyName() const;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.IncentivePendingReward"; }
    static void describe(Describe<IncentivePendingReward>&);
};

// Points of the players club.
struct VIPPendingReward : PendingReward {
    std::string earningType; // "dayOfPlay" ...
    int32_t points = 0;
    int32_t seq = 0; // the server's number of this reward; 0: none
    std::string specClass, source; // specClass and specId: the spec to which the reward belongs
    uint32_t specId = 0;
    Dictionary<std::string, std::string> reasonData; // "friendName", "friendImage"
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.VIPPendingReward"; }
    bool equals(const PendingReward& other) const override
    {
        const auto* reward = dynamic_cast<const VIPPendingReward*>(&other);
        return reward && seq != 0 && seq == reward->seq;
    }
    std::string toString() const override { return PendingReward::toString() + " " + earningType; }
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
    bool equals(const PendingReward& other) const override { return equalsAs<TournamentTokenPendingReward>(other); }
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.TournamentTokenPendingReward"; }
    static void describe(Describe<TournamentTokenPendingReward>&);
};

// An entry to a poker tournament.
struct SNGEntryPendingReward : PendingReward {
    bool equals(const PendingReward& other) const override { return equalsAs<SNGEntryPendingReward>(other); }
    std::string toString() const override { return PendingReward::toString() + " " + numberText(created.milliseconds); }
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.SNGEntryPendingReward"; }
    static void describe(Describe<SNGEntryPendingReward>&);
};

// The daily reward for a completed collection.
struct DailyCCPendingReward : PendingReward {
    int32_t specId = 0, collectionId = 0; // specId: the reward set
    bool equals(const PendingReward& other) const override { return equalsAs<DailyCCPendingReward>(other); }
    std::string toString() const override;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.collectibles.DailyCCPendingReward"; }
    static void describe(Describe<DailyCCPendingReward>&);
};

// Thanks for a key to a friend's mystery chest.
struct MysteryBoxKeyGiverPendingReward : PendingReward {
    std::vector<Ref<const GrantableGeneric>> rewards;
    Ref<const PlayerIdentity> chestOwner;
    std::string toString() const override
    {
        return PendingReward::toString() + " Reward Count:" + std::to_string(rewards.size());
    }
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.MysteryBoxKeyGiverPendingReward"; }
    static void describe(Describe<MysteryBoxKeyGiverPendingReward>&);
};

}
