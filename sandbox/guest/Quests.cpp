#include "Quests.h"
#include "../Guest.h"
#include "../Shelf.h"
#include "base/Numbers.h"
#include <functional>
#include <limits>

namespace house {

namespace {

constexpr const char* reward = "com.vuviruzuvoruz.common.QuestAchievedReward";

double measured(const Guest& guest, const Value& condition)
{
    const std::string_view type = condition["_type"].text();
    if (type == "PlayerLevelCondition")
        return guest.level();
    if (type == "InventoryCondition")
        return guest.count(condition["itemType"].text(), condition["itemId"].toInt32());
    return guest.counters.of(condition["counter"].text());
}

bool isMet(const Guest& guest, const Value& condition)
{
    if (condition["_type"].text() == "QuestCompleteCondition") {
        const auto before = guest.quests.begun.find(condition["questId"].toInt32());
        return before != guest.quests.begun.end() && before->second["state"] == Value("ACHIEVED");
    }
    return measured(guest, condition) >= condition["target"].toNumber();
}

bool allMet(const Guest& guest, const Value& phase)
{
    const auto conditions = phase["conditions"].entries();
    return std::ranges::all_of(conditions, [&](const auto& each) { return isMet(guest, each.value); });
}

// Progress of each condition. "initial" is the value when the quest began.
Value conditionStates(const Guest& guest, const Value& quest, const Value& state)
{
    Value states = Value::map();
    for (const auto& [key, condition] : quest["complete"]["conditions"].entries()) {
        const double initial = state["initial"][key].numberOr(0), value = measured(guest, condition);
        const double target = condition["target"].toNumber() + initial;
        std::string type(condition["_type"].text());
        states.set(key,
            Value::map({{"_type", type + "State"}, {"target", target}, {"initial", initial}, {"value", std::min(value, target)},
                {"met", value >= target}}));
    }
    return states;
}

double endOf(const Value& quest, const Value& state)
{
    const double minutes = quest["validMinutes"].numberOr(0);
    return minutes > 0 ? state["lastUpdate"].toNumber() + minutes * 60'000 : std::numeric_limits<double>::infinity();
}

Value stateOf(const Guest& guest, const Value& quest, const Value& state)
{
    Value record = Value::map({{"state", state["state"]}, {"lastUpdate", state["lastUpdate"]},
        {"conditionStates", conditionStates(guest, quest, state)}});
    if (quest.has("keyPrice")) {
        record.set("questData",
            Value::map({{"_type", "MysteryBoxData"}, {"keyPrice", quest["keyPrice"]}, {"beatType", quest["beatType"]}}));
        record.set("availableDuring", numberText(state["lastUpdate"].toNumber()) + "-" + numberText(endOf(quest, state)));
    }
    return record;
}

void eachQuest(const Shelf& shelf, const std::function<void(int id, const Value& quest)>& act)
{
    for (const auto& [type, first] : {std::pair{"Quest", 1}, {"MysteryBoxQuest", 21}, {"Quest", 31}}) {
        for (int id = first; !shelf.spec(type, id).isNone(); ++id)
            act(id, shelf.spec(type, id));
    }
}

void achieve(Guest& guest, int id, const Value& quest, Value& state, double now)
{
    state.set("state", "ACHIEVED");
    state.set("lastUpdate", now);
    Value grants = Value::list(), amounts = Value::map();
    for (const Value& each : quest["complete"]["rewards"].items()) {
        const bool isXp = each["_type"].text() == "XpReward";
        const double amount = each["minAmount"].toNumber();
        grants.add(
            Value::map({{"_type", isXp ? "com.vuviruzuvoruz.slots.rewards.GrantXPReward" : "com.vuviruzuvoruz.slots.ChipsGrant"},
                {isXp ? "xp" : "amount", amount}}));
        amounts.set(isXp ? "xp" : "chips", amount);
    }
    guest.give(Value::map({{"_type", reward}, {"questId", id}, {"rewards", grants}}), now);
    guest.tell(Value::map({{"_type", "QuestUpdate"}, {"id", std::to_string(id)}, {"type", "ACHIEVED"},
        {"state", conditionStates(guest, quest, state)}, {"rewards", amounts}, {"pendingReward", guest.inbox.rewards.back()}}));
}

}

void judgeQuests(Guest& guest, const Shelf& shelf, double now)
{
    eachQuest(shelf, [&](int id, const Value& quest) {
        const auto known = guest.quests.begun.find(id);
        auto tell = [&](const char* type, const Value& state) {
            guest.tell(Value::map({{"_type", "QuestUpdate"}, {"id", std::to_string(id)}, {"type", type},
                {"state", conditionStates(guest, quest, state)}, {"questState", stateOf(guest, quest, state)}}));
        };
        if (known == guest.quests.begun.end()) {
            if (!guest.isMeant(quest) || !allMet(guest, quest["unlock"]))
                return;
            Value initial = Value::map();
            for (const auto& [key, condition] : quest["complete"]["conditions"].entries()) {
                if (condition["op"] == Value("INCREASED_BY"))
                    initial.set(key, measured(guest, condition));
            }
            const Value& state = guest.quests.begun[id]
                = Value::map({{"state", "UNLOCKED"}, {"lastUpdate", now}, {"initial", initial}, {"told", ""}});
            tell("UNLOCKED", state);
            return;
        }
        Value& state = known->second;
        if (state["state"] != Value("UNLOCKED"))
            return;
        const Value progress = conditionStates(guest, quest, state);
        bool isDone = true;
        std::string seen;
        for (const auto& [key, each] : progress.entries()) {
            isDone = isDone && each["met"].truth();
            seen += numberText(each["value"].toNumber()) + " ";
        }
        if (isDone)
            achieve(guest, id, quest, state, now);
        else if (now >= endOf(quest, state)) { // the quest can begin again with the next request
            tell("LOCKED", state);
            guest.quests.begun.erase(known);
        } else if (state["told"] != Value(seen)) {
            state.set("told", seen);
            tell("PROGRESS", state);
        }
    });
}

Value questStates(const Guest& guest, const Shelf& shelf)
{
    Value states = Value::map();
    eachQuest(shelf, [&](int id, const Value& quest) {
        if (const auto known = guest.quests.begun.find(id); known != guest.quests.begun.end())
            states.set(std::to_string(id), stateOf(guest, quest, known->second));
    });
    return states;
}

}
