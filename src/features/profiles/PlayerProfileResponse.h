#pragma once
#include "records/Concurrents.h"
#include "records/GiftOffer.h"
#include "records/MysteryChest.h"
#include "records/QuestState.h"
#include "records/Response.h"

namespace dataModel {

// What the server has counted of a player since his first day.
struct PlayerGameStats : Record {
    Dictionary<std::string, double> stats;
    double getStat(std::string_view key) const; // 0 when nobody has counted it
    static void describe(Describe<PlayerGameStats>&);
};

struct StatsResponse : Record {
    Dictionary<std::string, Ref<quest::QuestState>> quests; // by id
    std::vector<Ref<const PlayerGameStats>> gameStats; // the first are those of all games
    static void describe(Describe<StatsResponse>&);
};

// What anybody may see of a player.
struct PlayerProfileResponse : Response {
    Ref<GameMembership> playerSummary;
    Ref<StatsResponse> stats;
    bool online = false;
    Dictionary<std::string, Ref<MysteryChest>> mysteryChests; // by suit
    int32_t mysteryChestKeyCount = 0;
    static void describe(Describe<PlayerProfileResponse>&);
};

// How a player stands to another one, as the server has counted it. "Recent" is the server's own time.
struct RelationshipSummary : Record {
    std::string kesId, otherId;
    Ref<const PlayerIdentity> identity; // of the other one
    bool networkFriend = false, ignored = false, followed = false;
    bool following = false; // the other one follows him
    int32_t giftsSent = 0, giftsReceived = 0, likesTo = 0, likesFrom = 0;
    int32_t recentGiftsSent = 0, recentGiftsReceived = 0, recentLikesTo = 0, recentLikesFrom = 0;
    Date lastGiftSend, lastGiftReceive, lastLogin, lastUpdated;
    int32_t score = 0;
    double outboundViralCTR = unset, inboundViralCTR = unset; // how often they look at what they send each other
    static void describe(Describe<RelationshipSummary>&);
};

// Whom a player follows, and how he stands to others.
struct SocialState : Record {
    std::string kesId;
    int32_t ignores = 0, follows = 0; // how many players
    Dictionary<std::string, Ref<const RelationshipSummary>> relationships; // by the ids of the others
    const RelationshipSummary* relationshipTo(std::string_view userId) const; // none to whom he has never dealt with
    std::vector<Ref<const social::SocialGiftSend>> recentGiftsSent;
    std::vector<Ref<const social::SocialGiftReceive>> recentGiftsReceived;
    static void describe(Describe<SocialState>&);
};

struct SocialStateResponse : Response {
    Ref<const SocialState> socialState; // none when the server refuses
    static void describe(Describe<SocialStateResponse>&);
};

// One of the players who have won most in the last hour.
struct Mover : PlayerIdentity {
    double chips = 0;
    int32_t vipSpecId = 1;
    static void describe(Describe<Mover>&);
};

struct Movers : Record {
    std::vector<Ref<const Mover>> players; // the first place first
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
