#include "profiles/AchievementsView.h"
#include "doors/Quests.h"
#include "kit/ListSource.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "reflect/Describe.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZTiledList.h"
#include <algorithm>
#include <set>

namespace view {

using dataModel::spec::AchievementCategory;
using dataModel::spec::Theme;
using util::i18n::Translation;

namespace {

// The player's task. The quest's description is only used if there is none, because it is written for the quest's dialog and may
// be about a friend.
std::string taskOf(const dataModel::spec::Quest& quest)
{
    for (const auto& [key, condition] : quest.complete->conditions) {
        if (std::string task = condition->taskDescription.get({condition->targetValue()}); !task.empty())
            return task;
    }
    return quest.description.get();
}

}

void AchievementsView::fill()
{
    std::set<int> categories;
    bool hasAny = false;
    const auto quests = _specs->getSpecs<dataModel::spec::Quest>();
    const bool hasBegun = std::ranges::any_of(quests, [this](const auto& quest) { return hasState(*quest); });
    for (const auto& quest : quests) {
        if (!quest->achievement || (hasBegun && !isMeantForPlayer(*quest)))
            continue;
        const auto* state = profile().stats ? profile().stats->quests.find(std::to_string(quest->id)) : nullptr;
        _achievements.push_back({quest, state ? state->get() : nullptr});
        categories.insert(int(quest->category));
        hasAny = hasAny || _achievements.back().isAchieved();
    }
    if (hasAny)
        _filters.push_back({Translation::get("UI", "category_recent"), Translation::get("UI", "category_recent_description"),
            "images2/Achievements/Filter_Recent.webp"});
    for (int id : categories) {
        if (const auto theme = _specs->getSpec<Theme>(id)) {
            std::string name = theme->codeName;
            std::erase(name, ' ');
            _filters.push_back({theme->name(), theme->categoryDescription.get(),
                "images2/LobbyGridIcons2/StaticIcons/Static_" + name + ".webp", id});
        } else if (const auto category = _specs->getSpec<AchievementCategory>(id))
            _filters.push_back({Translation(category->name).get(), Translation(category->description).get(),
                id == 0        ? "images2/Achievements/Filter_Core.webp"
                    : id == 99 ? "images2/Achievements/Filter_Hardcore.webp"
                               : "",
                id});
    }
    auto* list = getTiledRowsList("achievementFilterList");
    if (!list || _filters.empty())
        return;
    std::vector<Value> rows;
    for (const Filter& filter : _filters)
        rows.push_back(
            Value::map({{"buttonText", filter.buttonText}, {"description", filter.description}, {"iconUrl", filter.iconUrl}}));
    list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
    list->setSelectedIndex(0);
    show(0);
    listen(*list, display::EventType::Change, [this, list] { show(list->selectedIndex()); });
}

// Quests follow one another. The first ones begin together, but some only for players who have slot machines, and others only for
// those who have none.
bool AchievementsView::isMeantForPlayer(const dataModel::spec::Quest& quest) const
{
    using dataModel::quest::condition::QuestCompleteCondition;
    if (!quest.unlock)
        return true;
    const auto& conditions = quest.unlock->conditions;
    if (conditions.isEmpty())
        return hasState(quest);
    return std::ranges::all_of(conditions, [this](const auto& each) {
        const auto* before = dynamic_cast<const QuestCompleteCondition*>(each.value.get());
        const auto first = before ? _specs->getSpec<dataModel::spec::Quest>(before->questId) : nullptr;
        return !first || isMeantForPlayer(*first);
    });
}

bool AchievementsView::hasState(const dataModel::spec::Quest& quest) const
{
    return _quests && _quests->getQuestState(std::to_string(quest.id));
}

void AchievementsView::show(int index)
{
    constexpr std::string_view game = "BLACKJACK";
    std::vector<const Achievement*> shown;
    const Filter* filter = index >= 0 && size_t(index) < _filters.size() ? &_filters[size_t(index)] : nullptr;
    for (const Achievement& each : _achievements) {
        if (filter && each.quest->gameId == game
            && (filter->category < 0 ? each.isAchieved() : int(each.quest->category) == filter->category))
            shown.push_back(&each);
    }
    if (filter && filter->category < 0)
        std::ranges::stable_sort(shown, std::greater(), [](const auto* each) { return each->state->lastUpdate.milliseconds; });
    else
        std::ranges::stable_sort(shown, std::greater(),
            [](const auto* each) { return std::pair(each->isAchieved(), each->isAchieved() ? 0 : each->quest->priority); });

    std::vector<Value> rows;
    for (const auto* each : shown)
        rows.push_back(Value::map({{"icon", each->isAchieved() ? each->quest->completeIcon() : each->quest->iconUrl},
            {"title", each->quest->name.get()}, {"text", taskOf(*each->quest)}, {"isAchieved", each->isAchieved()}}));
    if (auto* title = getLocLabel("filter"); title && filter)
        title->setPlainText(filter->buttonText);
    if (auto* list = getControl<ui::controls::ZAZList>("achievementList")) {
        list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
        list->scrollList(0, 0, true);
    }
}

void AchievementsView::describe(Describe<AchievementsView>& c)
{
    c.base<BaseView>();
}

}

void dataModel::spec::AchievementCategory::describe(Describe<AchievementCategory>& c)
{
    c.base<BaseSpec>();
    c.fields<&AchievementCategory::name, &AchievementCategory::description>();
}
