#pragma once
#include "doors/Quests.h"
#include "records/Quest.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <optional>

namespace dataModel {
struct PlayerSummary;
}
namespace signals {
struct DisplayDialogCommandSignal;
}
namespace service {
class ServiceHub;
}

namespace model {

class IMasterControlProgram;
class LoginModel;
class PlayerModel;

class QuestModel : public Scoped, public IQuestModel {
public:
    using Quest = dataModel::spec::Quest;
    using QuestState = dataModel::quest::QuestState;
    using QuestUpdate = dataModel::event::playerEvents::QuestUpdate;

    // Kinds of updates.
    static constexpr const char *QUEST_LOCKED = QuestState::LOCKED, *QUEST_UNLOCKED = QuestState::UNLOCKED,
                                *QUEST_PROGRESS = "PROGRESS", *QUEST_ACHIEVED = QuestState::ACHIEVED;

    void setFirstQuests(const Value& states) override;
    void updateQuest(const QuestUpdate&) override;
    const QuestState* getQuestState(std::string_view id) const override;
    // The same friend each time for one quest; null if the player has no friends.
    Ref<const dataModel::PlayerSummary> getRandomFriend(const Quest&) const;

protected:
    void postConstruct() override;

private:
    void unlock(const QuestUpdate&);
    void progress(const QuestUpdate&);
    void complete(const QuestUpdate&);
    void lock(const QuestUpdate&);

    std::optional<Dictionary<std::string, Ref<QuestState>>> _quests; // by id; unset before the first player record
    Inject<LoginModel> _login;
    Inject<PlayerModel> _player;
    Inject<IGameSpecs> _specs;
    Inject<IMasterControlProgram> _mcp;
    Inject<service::ServiceHub> _hub;
    Inject<signals::DisplayDialogCommandSignal> _showUnlocked{"DisplayQuestDialogSignal"},
        _showCompleted{"DisplayQuestCompleteDialogSignal"};
};

}
