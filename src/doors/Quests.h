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

// How far the player is with each quest.
class IQuestModel {
public:
    virtual ~IQuestModel() = default;
    virtual void setFirstQuests(const Value& states) = 0; // by id; afterwards only updates change them
    virtual void updateQuest(const dataModel::event::playerEvents::QuestUpdate&) = 0; // and shows what has become of it
    virtual const dataModel::quest::QuestState* getQuestState(std::string_view id) const = 0; // none when it never began
};

}
