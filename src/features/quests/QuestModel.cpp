#include "quests/QuestModel.h"
#include "base/Numbers.h"
#include "games/IMasterControlProgram.h"
#include "player/PlayerModel.h"
#include "quests/QuestNews.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"

namespace model {

using dataModel::spec::Quest;

void QuestModel::postConstruct()
{
    listen(_login->onPlayerReplaced, [this] { _quests.reset(); });
}

void QuestModel::setFirstQuests(const Value& states)
{
    if (_quests || states.isNone()) // a record may contain only a part of what the player has
        return;
    _quests.emplace();
    for (const auto& [id, state] : states.entries()) {
        if (auto read = _hub->serializer.fromObject<QuestState>(state))
            (*_quests)[id] = std::move(read);
    }
}

const QuestModel::QuestState* QuestModel::getQuestState(std::string_view id) const
{
    const auto* state = _quests ? _quests->find(id) : nullptr;
    return state ? state->get() : nullptr;
}

void QuestModel::updateQuest(const QuestUpdate& update)
{
    if (update.type == QUEST_UNLOCKED)
        unlock(update);
    else if (update.type == QUEST_PROGRESS)
        progress(update);
    else if (update.type == QUEST_ACHIEVED)
        complete(update);
    else if (update.type == QUEST_LOCKED)
        lock(update);
}

void QuestModel::unlock(const QuestUpdate& update)
{
    const auto quest = Quest::find(*_specs, toInt32(readNumber(update.id)));
    if (!quest || !update.questState)
        return;
    const QuestState* before = getQuestState(update.id);
    if (before && before->state != QuestState::LOCKED && !quest->repeatable)
        return;
    if (!_quests)
        _quests.emplace();
    (*_quests)[update.id] = update.questState;
    if (quest->unlockPop && !_mcp->isCurrentStateSlots())
        _showUnlocked->dispatch({.questData = quest});
}

void QuestModel::progress(const QuestUpdate& update)
{
    if (!_quests)
        return;
    if (!_quests->has(update.id) && update.questState)
        (*_quests)[update.id] = update.questState;
    Ref<QuestState>* state = _quests->find(update.id);
    if (!state)
        return;
    for (auto& [key, condition] : (*state)->conditionStates) {
        if (const auto* now = update.state.find(key)) // the update contains only the conditions that have changed
            condition = *now;
    }
}

void QuestModel::complete(const QuestUpdate& update)
{
    if (!_quests)
        _quests.emplace();
    Ref<QuestState>* state = _quests->find(update.id);
    if (!state || (*state)->state != QuestState::UNLOCKED)
        return;
    (*state)->state = QuestState::ACHIEVED;
    (*state)->conditionStates = update.state;
    _showCompleted->dispatch({.questData = Quest::find(*_specs, toInt32(readNumber(update.id))), .questUpdateData = &update});
}

void QuestModel::lock(const QuestUpdate& update)
{
    if (Ref<QuestState>* state = _quests ? _quests->find(update.id) : nullptr) {
        (*state)->state = QuestState::LOCKED;
        (*state)->conditionStates = update.state;
    }
}

Ref<const dataModel::PlayerSummary> QuestModel::getRandomFriend(const Quest& quest) const
{
    PlayerModel::Friends friends = _player->friends();
    if (friends.empty())
        return nullptr;
    std::ranges::stable_sort(friends, {}, [](const auto& each) { return each->firstName(); });
    const int32_t chance = quest.id ^ toInt32(readNumber(_login->userId));
    return friends[size_t(floorMod(int64_t(chance), int64_t(friends.size())))];
}

}
