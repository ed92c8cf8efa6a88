#pragma once
#include <string_view>

class Value;

namespace dataModel::event::playerEvents {
struct QuestUpdate;
}
namespace dataModel::quest {
struct QuestState;
}

namespace model {

// The player's progress in all quests.
class IQuestModel {
public:
    virtual ~IQuestModel() = default;
    virtual void setFirstQuests(const Value& states) = 0; // map by quest id, from the login; later only updateQuest() changes it
    virtual void updateQuest(const dataModel::event::playerEvents::QuestUpdate&) = 0; // also shows the progress to the player
    virtual const dataModel::quest::QuestState* getQuestState(std::string_view id) const = 0; // null: the quest has not begun
};

}
