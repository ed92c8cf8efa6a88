#pragma once
#include "records/Quest.h"
#include "reflect/Describe.h"

// The kinds of conditions that quests can have, and their states. Only the server knows what they count.
namespace dataModel::quest::condition {

// A kind without fields of its own.
template <class T, class Base> struct KindOf : Base {
    static void describe(Describe<T>& c) { c.template base<Base>(); }
};

struct AlwaysUnmetCondition : KindOf<AlwaysUnmetCondition, Condition> { };
struct AtCityCondition : Condition {
    uint32_t themeId = 0;
    static void describe(Describe<AtCityCondition>&);
};
struct AtMaxCityCondition : KindOf<AtMaxCityCondition, Condition> { };
struct AtThemeCondition : Condition {
    int32_t target = 0;
    static void describe(Describe<AtThemeCondition>&);
};
struct ChipCondition : KindOf<ChipCondition, NumericCondition> { };
struct ConstantCondition : KindOf<ConstantCondition, NumericCondition> { };
struct InvitedCondition : KindOf<InvitedCondition, ConstantCondition> { };
struct CounterCondition : NumericCondition {
    std::string counter; // what is counted
    static void describe(Describe<CounterCondition>&);
};
struct DaysSinceLastPurchaseCondition : KindOf<DaysSinceLastPurchaseCondition, NumericCondition> { };
struct ElapsedTimeCondition : NumericCondition {
    double initial = 0;
    static void describe(Describe<ElapsedTimeCondition>&);
};
struct FriendsAtTableCondition : KindOf<FriendsAtTableCondition, NumericCondition> { };
struct PlayerLevelCondition : KindOf<PlayerLevelCondition, NumericCondition> { };
struct PlayerXpCondition : KindOf<PlayerXpCondition, NumericCondition> { };

struct AlwaysUnmetConditionState : KindOf<AlwaysUnmetConditionState, ConditionState> { };
struct QuestCompleteConditionState : ConditionState {
    double questId = 0;
    static void describe(Describe<QuestCompleteConditionState>&);
};
struct TableConditionState : KindOf<TableConditionState, ConditionState> { };
struct AtCityConditionState : KindOf<AtCityConditionState, TableConditionState> { };
struct AtMaxCityConditionState : KindOf<AtMaxCityConditionState, TableConditionState> { };
struct AtThemeConditionState : KindOf<AtThemeConditionState, TableConditionState> { };
struct ConstantConditionState : KindOf<ConstantConditionState, TableConditionState> { };
struct FriendsAtTableConditionState : KindOf<FriendsAtTableConditionState, TableConditionState> { };
struct ChipConditionState : KindOf<ChipConditionState, NumericConditionState> { };
struct CounterConditionState : KindOf<CounterConditionState, NumericConditionState> { };
struct DaysSinceLastPurchaseConditionState : KindOf<DaysSinceLastPurchaseConditionState, NumericConditionState> { };
struct InventoryConditionState : KindOf<InventoryConditionState, NumericConditionState> { };
struct PlayerLevelConditionState : KindOf<PlayerLevelConditionState, NumericConditionState> { };
struct PlayerXpConditionState : KindOf<PlayerXpConditionState, NumericConditionState> { };

}
