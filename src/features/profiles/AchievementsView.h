#pragma once
#include "profiles/ProfileTab.h"
#include "records/Quest.h"

namespace dataModel::spec {

// A category of achievements.
struct AchievementCategory : BaseSpec {
    std::string name, description; // references to translated texts
    static void describe(Describe<AchievementCategory>&);
};

}
namespace model {
class IGameSpecs;
class IQuestModel;
}

namespace view {

// The quests that count as achievements, filtered by category. Those that the player hasn't reached yet are grey.
class AchievementsView : public ProfileTab {
public:
    AchievementsView()
        : ProfileTab("achievementsViewLayout.json")
    {
    }
    static void describe(Describe<AchievementsView>&);

private:
    void fill() override;
    void show(int filter);
    bool isMeantForPlayer(const dataModel::spec::Quest&) const;
    bool hasState(const dataModel::spec::Quest&) const; // the player has begun it

    struct Achievement {
        Ref<const dataModel::spec::Quest> quest;
        const dataModel::quest::QuestState* state;
        bool isAchieved() const { return state && state->state == dataModel::quest::QuestState::ACHIEVED; }
    };
    struct Filter {
        std::string buttonText, description, iconUrl;
        int category = -1; // -1: the latest achievements of all categories
    };
    std::vector<Achievement> _achievements;
    std::vector<Filter> _filters;
    Inject<model::IGameSpecs> _specs;
    InjectOptional<model::IQuestModel> _quests;
};

}
