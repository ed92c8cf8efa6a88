#pragma once
#include "records/Drink.h"
#include "records/GiftOffer.h"
#include "records/IDelayedEvent.h"
#include "records/MissionState.h"
#include "records/MysteryChest.h"
#include "records/PackageBonus.h"
#include "records/PendingReward.h"
#include "records/PlayerEvent.h"
#include "records/QuestState.h"
#include "texts/Translation.h"

// All events about the player that answers of the server can contain.
namespace dataModel::event::playerEvents {

using Sender = Ref<const PlayerIdentity>;

// A player event that is shown at one of these moments, not at once.
template <uint32_t moments> struct DelayedPlayerEvent : PlayerEvent, IDelayedEvent {
    std::string_view delayedEventName() const override { return eventType(); }
    uint32_t delayedEventTypeFlag() const override { return moments; }
};

// Money and purchases
struct PurchaseComplete : PlayerEvent {
    int32_t productId = 0;
    double amount = unset; // credited with all bonuses, also with that of a sale that has ended since the payment
    double chipsForFriends = unset;
    bool isGift = false;
    static void describe(Describe<PurchaseComplete>&);
};

struct BustOutBonus : PlayerEvent {
    double chipBalance = unset;
    std::vector<Ref<const PackageBonus>> packageBonuses;
    static void describe(Describe<BustOutBonus>&);
};
struct BustOut : BustOutBonus { // second name of the same event
    static void describe(Describe<BustOut>&);
};

struct OneProductSale : PlayerEvent {
    double packageSpecId = unset, oldAmount = unset, newAmount = unset;
    Ref<const PackageBonus> packageBonus;
    static void describe(Describe<OneProductSale>&);
};

struct ThirdPartyIncentiveGrant : PlayerEvent {
    double amount = unset;
    std::string currency;
    util::i18n::Translation title; // what it is; empty: a gift
    static void describe(Describe<ThirdPartyIncentiveGrant>&);
};

struct PlayerLimitEvent : PlayerEvent { // one of the player's own limits
    util::i18n::Translation reason;
    static void describe(Describe<PlayerLimitEvent>&);
};

// Progress
struct LevelUpPlayerEvent : PlayerEvent {
    int32_t level = 0;
    Ref<const social::GiftOffer> giftOffer;
    static void describe(Describe<LevelUpPlayerEvent>&);
};

struct MissionProgressPlayerEvent : PlayerEvent {
    Ref<const mission::MissionState> missionState;
    static void describe(Describe<MissionProgressPlayerEvent>&);
};

struct NewMissionEvent : PlayerEvent {
    double specId = unset;
    Ref<const mission::MissionState> state;
    static void describe(Describe<NewMissionEvent>&);
};

struct QuestUpdate : PlayerEvent {
    static constexpr const char *REWARD_XP = "xp", *REWARD_CHIPS = "chips", *REWARD_DISCOUNT = "discount",
                                *MYSTERY_BOX_KEY = "MysteryBoxKey";
    std::string id, type; // quest id and its new state
    Dictionary<std::string, Ref<const quest::condition::ConditionState>> state;
    Dictionary<std::string, double> rewards;
    Ref<const QuestAchievedReward> pendingReward;
    Ref<quest::QuestState> questState; // replaces the player's state of this quest
    static void describe(Describe<QuestUpdate>&);
};

struct TicketAcquired : PlayerEvent {
    int32_t themeId = 0;
    static void describe(Describe<TicketAcquired>&);
};

struct TicketUsed : PlayerEvent {
    int32_t themeId = 0;
    static void describe(Describe<TicketUsed>&);
};

struct PendingRewardNotification : DelayedPlayerEvent<FLAG_ONPURCHASE | FLAG_ONREELSSTOP | FLAG_ONTOURNAMENTWIN | FLAG_VIDEO_POKER
                                       | FLAG_BLACKJACK | FLAG_SWITCH_LOBBY> {
    Ref<const PendingReward> pendingReward;
    static void describe(Describe<PendingRewardNotification>&);
};

struct ObtainedCollectible : DelayedPlayerEvent<FLAG_ONPURCHASE | FLAG_ONREELSSTOP | FLAG_ONTOURNAMENTWIN | FLAG_ONAWARD> {
    Sender sender;
    Date earnedTime;
    Ref<const spec::SpecReference> specId;
    int32_t completeCollectionSpecId = 0;
    static void describe(Describe<ObtainedCollectible>&);
};

struct ObtainedCollection : DelayedPlayerEvent<FLAG_ONPURCHASE | FLAG_ONREELSSTOP | FLAG_ONTOURNAMENTWIN | FLAG_ONAWARD> {
    Sender sender;
    Date earnedTime;
    Ref<const spec::SpecReference> specId;
    double amount = unset;
    std::string signedData;
    static void describe(Describe<ObtainedCollection>&);
};

struct MysteryChestGranted : PlayerEvent {
    Ref<const MysteryChest> chest;
    static void describe(Describe<MysteryChestGranted>&);
};

// Friends
struct BegEvent : PlayerEvent {
    Ref<const social::GiftOffer> beggar;
    static void describe(Describe<BegEvent>&);
};

struct DirectMessage : PlayerEvent {
    Sender sender;
    std::string message;
    static void describe(Describe<DirectMessage>&);
};

struct DrinkKingEvent : PlayerEvent {
    uint32_t specId = 0; // of the drink
    Ref<const DrinkKing> king;
    static void describe(Describe<DrinkKingEvent>&);
};

struct SocialSpinsCollectionEvent : PlayerEvent {
    int32_t specId = 0; // of the machine
    std::vector<Sender> socialSpinDonors;
    static void describe(Describe<SocialSpinsCollectionEvent>&);
};

struct BigWin : PlayerEvent {
    Sender sender;
    Ref<const spec::SpecReference> specId;
    double amount = unset;
    static void describe(Describe<BigWin>&);
};

struct JackpotWin : PlayerEvent {
    Sender sender;
    Ref<const spec::SpecReference> specId;
    double amount = unset;
    Date winTime;
    static void describe(Describe<JackpotWin>&);
};

struct MoversListChange : PlayerEvent { // the player's own place on a leaderboard has changed
    Sender sender;
    Date time;
    int32_t lastMoversIndex = 0, nextMoversIndex = 0;
    Ref<const MoversListPendingReward> pendingReward;
    std::string game;
    static void describe(Describe<MoversListChange>&);
};

struct CrossPromoClaimEvent : PlayerEvent {
    int32_t crossPromoSpecId = 0;
    std::string action;
    static void describe(Describe<CrossPromoClaimEvent>&);
};

}
