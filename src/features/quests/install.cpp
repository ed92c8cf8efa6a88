#include "Kernel.h"
#include "quests/QuestConditions.h"
#include "quests/QuestDialogs.h"
#include "quests/QuestModel.h"
#include "quests/QuestNews.h"
#include "records/PlayerEvents.h"

namespace features {

void installQuests(Kernel& k)
{
    using namespace dataModel;
    k.classes.add<spec::Quest, spec::MysteryBoxQuest, spec::MysteryBoxKey, spec::MysteryBox2Key, spec::KeyPrice,
        spec::MysteryBoxData>();
    using namespace quest::condition;
    k.classes.add<Condition, AlwaysUnmetCondition, AtCityCondition, AtMaxCityCondition, AtThemeCondition, QuestCompleteCondition,
        NumericCondition, ChipCondition, ConstantCondition, InvitedCondition, CounterCondition, DaysSinceLastPurchaseCondition,
        ElapsedTimeCondition, FriendsAtTableCondition, InventoryCondition, PlayerLevelCondition, PlayerXpCondition>();
    k.classes
        .add<ConditionState, AlwaysUnmetConditionState, QuestCompleteConditionState, TableConditionState, AtCityConditionState,
            AtMaxCityConditionState, AtThemeConditionState, ConstantConditionState, FriendsAtTableConditionState>();
    k.classes.add<NumericConditionState, ChipConditionState, CounterConditionState, DaysSinceLastPurchaseConditionState,
        ElapsedTimeConditionState, InventoryConditionState, PlayerLevelConditionState, PlayerXpConditionState>();
    k.classes.add<quest::rewards::ChipReward, quest::rewards::ScaledBetChipReward, quest::rewards::InventoryUseAllReward,
        quest::rewards::MysteryBoxReward>();

    k.injector.bind<model::IQuestModel, model::QuestModel>();
    k.injector.singleton<model::QuestNews>();
    using DisplayQuestDialog = CallCommand<&model::QuestNews::showUnlocked>;
    using DisplayQuestCompleteDialog = CallCommand<&model::QuestNews::showCompleted>;
    k.commands.map<signals::DisplayDialogCommandSignal, DisplayQuestDialog>("DisplayQuestDialogSignal");
    k.commands.map<signals::DisplayDialogCommandSignal, DisplayQuestCompleteDialog>("DisplayQuestCompleteDialogSignal");
    view::offerQuestDialogs(k);
    view::offerMysteryBoxes(k);
}

}
