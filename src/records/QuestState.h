#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "core/TimeUtil.h"
#include <optional>

namespace dataModel::quest {

namespace condition {

// How far one condition of a quest is met, as the server has judged it.
struct ConditionState : Record {
    uint32_t target = 0; // the amount to reach
    bool met = false;
    virtual uint32_t targetValue() const { return target; }
    virtual uint32_t currentValue() const { return met ? target : 0; }
    virtual bool isTrackable() const { return false; } // is worth showing while it goes on
    static void describe(Describe<ConditionState>&);
};

// Of something that is counted. What the player had at the beginning doesn't count.
struct NumericConditionState : ConditionState {
    uint32_t initial = 0, value = 0;
    uint32_t targetValue() const override { return target > initial ? target - initial : 0; }
    uint32_t currentValue() const override { return value > initial ? std::min(value - initial, targetValue()) : 0; }
    bool isTrackable() const override { return true; }
    static void describe(Describe<NumericConditionState>&);
};

struct ElapsedTimeConditionState : NumericConditionState {
    bool isTrackable() const override { return false; }
    static void describe(Describe<ElapsedTimeConditionState>&);
};

}

// What a quest knows of this player beside its conditions. Each kind is a class of its own.
struct QuestContext : Record {
    static void describe(Describe<QuestContext>&);
};

struct QuestState : Record {
    static constexpr const char *LOCKED = "LOCKED", *UNLOCKED = "UNLOCKED", *ACHIEVED = "ACHIEVED";
    std::string state; // one of the three
    Date lastUpdate, expiration;
    Ref<const QuestContext> questData;
    Dictionary<std::string, Ref<const condition::ConditionState>> conditionStates; // by the keys of the quest's conditions
    std::optional<util::Interval> availableDuring;
    static void describe(Describe<QuestState>&);
};

}
