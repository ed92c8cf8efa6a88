#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "core/TimeUtil.h"
#include <optional>

namespace dataModel::quest {

namespace condition {

// The progress of one condition of a quest, as calculated by the server.
struct ConditionState : Record {
    uint32_t target = 0; // the required amount
    bool met = false;
    std::string_view conditionStateType() const; // the name of its class
    virtual uint32_t targetValue() const { return target; }
    virtual uint32_t currentValue() const { return met ? target : 0; }
    virtual bool isTrackable() const { return false; } // whether the progress can be shown as a bar
    static void describe(Describe<ConditionState>&);
};

// A counted condition. The count at the start of the quest is subtracted.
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

// Other data that a quest stores about the player. Each kind has its own class.
struct QuestContext : Record {
    static void describe(Describe<QuestContext>&);
};

struct QuestState : Record {
    static constexpr const char *LOCKED = "LOCKED", *UNLOCKED = "UNLOCKED", *ACHIEVED = "ACHIEVED";
    std::string state; // one of these three
    Date lastUpdate, expiration;
    Ref<const QuestContext> questData;
    Dictionary<std::string, Ref<const condition::ConditionState>> conditionStates; // by the condition's key in the quest
    std::optional<util::Interval> availableDuring;
    static void describe(Describe<QuestState>&);
};

}
