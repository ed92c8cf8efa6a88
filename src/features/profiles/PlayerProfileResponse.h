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

// Whom a player follows, and how he stands to others.
struct SocialState : Record {
    std::string kesId;
    Value relationships; // by the ids of the others: {"followed": true, "identity": {...}}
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
