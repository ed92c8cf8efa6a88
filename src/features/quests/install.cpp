#include "Kernel.h"
#include "quests/QuestDialogs.h"
#include "quests/QuestModel.h"
#include "quests/QuestNews.h"

namespace features {

void installQuests(Kernel& k)
{
    using namespace dataModel;
    k.classes.add<spec::Quest, spec::MysteryBoxQuest, spec::MysteryBoxKey, spec::MysteryBox2Key, spec::KeyPrice,
        spec::MysteryBoxData>();
    k.classes.add<quest::condition::Condition, quest::condition::QuestCompleteCondition, quest::condition::NumericCondition,
        quest::condition::InventoryCondition>();
    k.classes.add<quest::rewards::ChipReward, quest::rewards::ScaledBetChipReward, quest::rewards::InventoryUseAllReward,
        quest::rewards::MysteryBoxReward>();
    k.classes.add<quest::condition::ConditionState, quest::condition::NumericConditionState,
        quest::condition::ElapsedTimeConditionState>();

    k.injector.bind<model::IQuestModel, model::QuestModel>();
    k.injector.singleton<model::QuestNews>();
    view::offerQuestDialogs(k);
    view::offerMysteryBoxes(k);
}

}
