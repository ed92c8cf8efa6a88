#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Value.h"
#include "core/TimeUtil.h"
#include <optional>

namespace dataModel::quest {

namespace condition {

// How far one condition of a quest is met. Each kind has a class of its own.
struct ConditionState : Record {
    static void describe(Describe<ConditionState>&);
};

}

struct QuestState : Record {
    static constexpr const char *LOCKED = "LOCKED", *UNLOCKED = "UNLOCKED", *ACHIEVED = "ACHIEVED";
    std::string state; // one of the three
    Date lastUpdate, expiration;
    Value questData;
    Dictionary<std::string, Ref<const condition::ConditionState>> conditionStates;
    std::optional<util::Interval> availableDuring;
    static void describe(Describe<QuestState>&);
};

}
