#pragma once

namespace dataModel::event::playerEvents {
struct QuestUpdate;
}

namespace model {

// Moves quests on, and shows what has become of them.
class IQuestModel {
public:
    virtual ~IQuestModel() = default;
    virtual void updateQuest(const dataModel::event::playerEvents::QuestUpdate&) = 0;
};

}
