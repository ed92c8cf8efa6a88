#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "records/QuestState.h"
#include "texts/Translation.h"

namespace model {
class IGameSpecs;
}

namespace dataModel::quest {

namespace condition {

// What a quest asks for. The server judges it, the player reads about it.
struct Condition : Record {
    util::i18n::Translation taskDescription;
    virtual double targetValue() const { return 0; }
    static void describe(Describe<Condition>&);
};

struct QuestCompleteCondition : Condition {
    int32_t questId = 0;
    double targetValue() const override { return questId; }
    static void describe(Describe<QuestCompleteCondition>&);
};

struct NumericCondition : Condition {
    double target = 0;
    std::string op; // "GE", "GT", "LE", "LT", "EQ", or "INCREASED_BY", which only the server can judge
    bool test(double value) const;
    double targetValue() const override { return target; }
    static void describe(Describe<NumericCondition>&);
};

// So many things in the player's bags.
struct InventoryCondition : NumericCondition {
    std::string itemType;
    double itemId = 0;
    static void describe(Describe<InventoryCondition>&);
};

}

// What the server may pay. How much it was in the end comes with the quest's updates.
namespace rewards {

struct Rewards : Record {
    static void describe(Describe<Rewards>&);
};

struct ChipReward : Rewards {
    int32_t minAmount = 0, maxAmount = 0;
    double chance = 0;
    static void describe(Describe<ChipReward>&);
};

struct ScaledBetChipReward : Rewards {
    double chance = 0, betScale = 0;
    static void describe(Describe<ScaledBetChipReward>&);
};

struct InventoryUseAllReward : Rewards {
    std::string itemType;
    double itemId = 0;
    static void describe(Describe<InventoryUseAllReward>&);
};

struct MysteryBoxReward : InventoryUseAllReward {
    double bonusChance = 0, numKeys = 0, baseScale = 0;
    static void describe(Describe<MysteryBoxReward>&);
};

}

struct QuestPhase : Record {
    std::string title, subtitle; // of its news; empty: the usual words
    Dictionary<std::string, Ref<const condition::Condition>> conditions;
    std::vector<Ref<const rewards::Rewards>> rewards;
    static void describe(Describe<QuestPhase>&);
};

}

namespace dataModel::spec {

// A task that the server gives and judges.
struct Quest : BaseSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation name, description; // may speak of "{friendFirstName}"
    bool repeatable = false, rewardImmediately = false, achievement = false;
    bool feedShare = false; // friends may hear of it
    bool unlockPop = false; // a dialog tells when it begins
    bool randomFriendPix = false; // its texts name a friend
    Ref<const quest::QuestPhase> complete = make<quest::QuestPhase>();
    std::string iconUrl, iconLHRUrl, iconCompleteUrl; // of the quest, of its reward in the inbox, and when it is done
    std::string travelNow; // the city that it leads to, by its code name
    int32_t feedId = 0;
    std::string gameId = "BLACKJACK"; // whose achievements it belongs to
    double category = 0; // of achievements
    uint32_t priority = 0; // among them; the highest comes first

    int32_t feedTarget() const; // what a post about it tells: how much was asked for
    const std::string& completeIcon() const { return iconCompleteUrl.empty() ? iconUrl : iconCompleteUrl; }
    static Ref<const Quest> find(model::IGameSpecs&, int32_t id); // of either kind
    std::string bundleName() const override { return "Quest"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<Quest>&);
};

// Asks for the keys to a chest.
struct MysteryBoxQuest : Quest {
    std::string houseSuit; // "HEARTS" ...
    static void describe(Describe<MysteryBoxQuest>&);
};

struct KeyPrice : quest::QuestContext {
    double keyPrice = 0; // in chips
    static void describe(Describe<KeyPrice>&);
};

struct MysteryBoxData : KeyPrice {
    util::i18n::Translation beatType; // whom the player has to beat
    static void describe(Describe<MysteryBoxData>&);
};

// Of one suit, for a quest.
struct MysteryBoxKey : BaseSpec {
    std::string suit;
    std::string name() const;
    static void describe(Describe<MysteryBoxKey>&);
};

// What friends give each other for their chests.
struct MysteryBox2Key : BaseSpec {
    static constexpr int32_t KEY_SPEC_ID = 5;
    static void describe(Describe<MysteryBox2Key>&);
};

}
