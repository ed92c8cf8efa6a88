#pragma once
#include "records/Concurrents.h"
#include "records/GiftOffer.h"
#include "records/MysteryChest.h"
#include "records/QuestState.h"
#include "records/Response.h"

namespace dataModel {

// The server's statistics about a player since the first day.
struct PlayerGameStats : Record {
    Dictionary<std::string, double> stats;
    Value casinoStats; // by casino
    double getStat(std::string_view key) const; // 0 if missing
    static void describe(Describe<PlayerGameStats>&);
};

struct CasinoStats : Record {
    double themeId = unset;
    Dictionary<std::string, double> stats;
    static void describe(Describe<CasinoStats>&);
};

struct StatsResponse : Record {
    Dictionary<std::string, Ref<quest::QuestState>> quests; // by id
    std::vector<Ref<const PlayerGameStats>> gameStats; // the first entry is for all games together
    static void describe(Describe<StatsResponse>&);
};

// The public profile of a player.
struct PlayerProfileResponse : Response {
    Ref<GameMembership> playerSummary;
    Ref<StatsResponse> stats;
    bool online = false;
    Dictionary<std::string, Ref<MysteryChest>> mysteryChests; // by suit
    int32_t mysteryChestKeyCount = 0;
    static void describe(Describe<PlayerProfileResponse>&);
};

// The relationship of a player to another one, as the server has counted it. The server defines which period is "recent".
struct RelationshipSummary : Record {
    std::string kesId, otherId;
    Ref<const PlayerIdentity> identity; // the other player
    bool networkFriend = false, ignored = false, followed = false;
    bool following = false; // the other player follows this one
    int32_t giftsSent = 0, giftsReceived = 0, likesTo = 0, likesFrom = 0;
    int32_t recentGiftsSent = 0, recentGiftsReceived = 0, recentLikesTo = 0, recentLikesFrom = 0;
    Date lastGiftSend, lastGiftReceive, lastLogin, lastUpdated;
    int32_t score = 0;
    double outboundViralCTR = unset, inboundViralCTR = unset; // share of the messages that the receiver has opened
    static void describe(Describe<RelationshipSummary>&);
};

// Whom a player follows, and the relationships to others.
struct SocialState : Record {
    std::string kesId;
    int32_t ignores = 0, follows = 0; // number of players
    Dictionary<std::string, Ref<const RelationshipSummary>> relationships; // by id of the other player
    const RelationshipSummary* relationshipTo(std::string_view userId) const; // null if the two never had contact
    std::vector<Ref<const social::SocialGiftSend>> recentGiftsSent;
    std::vector<Ref<const social::SocialGiftReceive>> recentGiftsReceived;
    static void describe(Describe<SocialState>&);
};

struct SocialStateResponse : Response {
    Ref<const SocialState> socialState; // null if the server refuses
    static void describe(Describe<SocialStateResponse>&);
};

// One of the players with the highest winnings of the last hour.
struct Mover : PlayerIdentity {
    Date date;
    double chips = 0;
    int32_t vipSpecId = 1;
    static void describe(Describe<Mover>&);
};

// A player's place in a group of players of similar strength.
struct PlayerToBucketType : Record {
    std::string playerId;
    int32_t scoreOrRank = 0;
    static void describe(Describe<PlayerToBucketType>&);
};

struct Movers : Record {
    std::vector<Ref<const Mover>> players; // sorted, the first place first
    static void describe(Describe<Movers>&);
};

struct MoversResponse : Response {
    double myChipGain = unset;
    Ref<const Movers> movers;
    static void describe(Describe<MoversResponse>&);
};

struct AllMoversResponse : Response {
    Dictionary<std::string, Ref<const Movers>> moversLists; // by game
    static void describe(Describe<AllMoversResponse>&);
};

}
