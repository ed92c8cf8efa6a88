#include "profiles/SlotStatsView.h"
#include "kit/ListSource.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZTiledList.h"

namespace view {

using util::i18n::Translation;

namespace {

enum Format { Plain, Short, Percent };
struct Stat {
    const char *title, *key;
    Format format = Short;
    bool isGreen = false;
};

constexpr Stat poker[] = {{"HANDS_DEALT", "POKER_ROUNDS_PLAYED", Plain}, {"TOTAL_WINS", "POKER_TOTAL_WINS", Plain},
    {"HAND_WIN_RATIO", "POKER_WIN_RATIO", Percent}, {"TOTAL_SNG_WINS", "POKER_TOURNAMENT_1ST_PLACE", Plain},
    {"TOTAL_CHECKS", "POKER_CHECK", Plain}, {"TOTAL_CALLS", "POKER_CALL", Plain}, {"TOTAL_FOLDS", "POKER_FOLD", Plain},
    {"TOTAL_BETS", "POKER_BET", Plain}, {"TOTAL_RAISES", "POKER_RAISE", Plain}, {"TOTAL_ALLINS", "POKER_ALLINS", Plain}};
constexpr Stat slots[] = {{"SLOTS_PAYOUT", "SLOTS_PAYOUT", Short, true}, {"SLOTS_LARGEST_PAYOUT", "SLOTS_LARGEST_PAYOUT"},
    {"SLOTS_WINS", "SLOTS_WINS"}, {"SLOTS_SPINS", "SLOTS_SPINS"}, {"SLOTS_SOCIAL_SPINS", "SLOTS_SOCIAL_SPINS"},
    {"SLOTS_PROGRESSIVE_WIN", "SLOTS_PROGRESSIVE_WIN"}};
constexpr Stat blackjack[] = {{"WINNINGS", "WINNINGS"}, {"BJ_LARGEST_PAYOUT", "BJ_LARGEST_PAYOUT"}, {"TOTAL_WINS", "TOTAL_WINS"},
    {"HANDS_DEALT", "HANDS_DEALT"}, {"TOTAL_BLACKJACKS", "TOTAL_BLACKJACKS"}, {"TOTAL_LOSSES", "TOTAL_LOSSES"}};

std::string lower(std::string text)
{
    std::ranges::transform(text, text.begin(), [](char c) { return char(std::tolower(c)); });
    return text;
}

std::string shown(double value, Format format)
{
    return format == Percent ? numberText(std::round(100 * value)) + "%"
        : format == Short    ? Translation::get("UI", "ShortNumber", {value})
                             : numberText(value);
}

}

void SlotStatsView::fill()
{
    auto has = [this](std::string_view game) {
        return std::ranges::any_of(*_availableGames,
            [&](const std::string& each) { return each == game || (game == "slots" && each.starts_with("map:")); });
    };
    const auto counted = profile().stats && !profile().stats->gameStats.empty() ? profile().stats->gameStats.front()
                                                                                : make<dataModel::PlayerGameStats>();
    std::vector<Value> rows;
    auto add = [&](const char* title, std::span<const Stat> block) {
        rows.push_back(
            Value::map({{"isHeading", true}, {"title", Translation::get("UI", title)}, {"value", ""}, {"isGreen", false}}));
        for (const Stat& stat : block)
            rows.push_back(Value::map({{"isHeading", false}, {"title", Translation::get("Stats", lower(stat.title))},
                {"value", shown(counted->getStat(stat.key), stat.format)}, {"isGreen", stat.isGreen}}));
    };
    if (has("poker") && (_experiments->has("exp.poker.on") || _experiments->has("exp.mobilePoker.on")))
        add("profile_poker", poker);
    if (has("slots"))
        add("profile_slots", slots);
    if (has("blackjack"))
        add("profile_blackjack", blackjack);
    if (auto* list = getControl<ui::controls::ZAZList>("statBlockList"))
        list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
}

void SlotStatsView::describe(Describe<SlotStatsView>& c)
{
    c.base<BaseView>();
}

}
