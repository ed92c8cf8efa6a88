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

// Conditions of quests. The server decides whether they are met; the client only describes them.
struct Condition : Record {
    util::i18n::Translation taskDescription;
    std::string_view conditionType() const; // the name of its class
    virtual double targetValue() const { return 0; }
    static void describe(Describe<Condition>&);
};

struct QuestCompleteCondition : Condition {
    int32_t questId = 0;
    double targetValue() const override { return questId; }
    static void describe(Describe<QuestCompleteCondition>&);
};

struct Operator {
    static constexpr const char *GE = "GE", *GT = "GT", *LE = "LE", *LT = "LT", *EQ = "EQ",
                                *INCREASED_BY = "INCREASED_BY"; // only the server can evaluate this one
};

struct NumericCondition : Condition {
    double target = 0;
    std::string op; // one of Operator
    bool instantaneous = false;
    bool test(double value) const;
    double targetValue() const override { return target; }
    static void describe(Describe<NumericCondition>&);
};

// A number of items in the player's inventory.
struct InventoryCondition : NumericCondition {
    std::string itemType;
    double itemId = 0;
    static void describe(Describe<InventoryCondition>&);
};

}

// A possible reward of the quest. The amount that was really paid comes with the QuestUpdate event.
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
    std::string title, subtitle; // texts of the message about the quest; empty: the default texts
    Dictionary<std::string, Ref<const condition::Condition>> conditions;
    std::vector<Ref<const rewards::Rewards>> rewards;
    static void describe(Describe<QuestPhase>&);
};

}

namespace dataModel::spec {

// A task for the player, defined and checked by the server.
struct Quest : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr int32_t FIRST_TIME_BUY_DISCOUNT = 12;
    util::i18n::Translation name, description; // may contain "{friendFirstName}"
    util::i18n::Translation toolTip;
    bool enabled = false, daily = false, headLess = false; // only the server uses them
    std::optional<util::Interval> availableDuring;
    int32_t validMinutes = 0; // time to complete it
    bool repeatable = false, rewardImmediately = false, achievement = false;
    bool feedShare = false; // the player can share it with friends
    bool unlockPop = false; // a dialog opens when the quest begins
    bool randomFriendPix = false; // its texts name a random friend
    Ref<const quest::QuestPhase> unlock; // how it begins
    Ref<const quest::QuestPhase> complete = make<quest::QuestPhase>();
    std::string iconUrl, iconLHRUrl, iconCompleteUrl; // pictures: the quest, its reward in the inbox, the completed quest
    std::string travelNow; // code name of the city that its button leads to
    uint32_t travelNowTextColor = 0xffffff;
    std::string codeName;
    int32_t feedId = 0;
    std::string gameId = "BLACKJACK"; // the game in whose list of achievements it appears
    double category = 0; // category of the achievement
    uint32_t priority = 0; // order within the list; the highest comes first

    int32_t feedTarget() const; // the target amount, for posts about the quest
    bool hasIconUrl() const { return !iconUrl.empty(); }
    bool isTravelNow() const { return !travelNow.empty(); }
    const std::string& completeIcon() const { return iconCompleteUrl.empty() ? iconUrl : iconCompleteUrl; }
    static Ref<const Quest> find(model::IGameSpecs&, int32_t id); // searches Quest and all classes derived from it
    std::string bundleName() const override { return "Quest"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<Quest>&);
};

// A quest that is completed with the keys of a chest.
struct MysteryBoxQuest : Quest {
    std::string houseSuit; // "HEARTS" ...
    static void describe(Describe<MysteryBoxQuest>&);
};

struct KeyPrice : quest::QuestContext {
    double keyPrice = 0; // chips
    static void describe(Describe<KeyPrice>&);
};

struct MysteryBoxData : KeyPrice {
    util::i18n::Translation beatType; // text: whom the player must beat
    static void describe(Describe<MysteryBoxData>&);
};

// A key of one suit, for chest quests.
struct MysteryBoxKey : BaseSpec {
    std::string suit;
    std::string name() const;
    static void describe(Describe<MysteryBoxKey>&);
};

// A key that friends give each other for mystery chests.
struct MysteryBox2Key : BaseSpec {
    static constexpr int32_t KEY_SPEC_ID = 5;
    static void describe(Describe<MysteryBox2Key>&);
};

}
