#include "profiles/SlotStatsView.h"
#include "base/Text.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"
#include "server/ExperimentModel.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace view {

using util::i18n::Translation;

namespace {

constexpr Date newCounting{1'377'993'600'000}; // 1 September 2013; values with isNew are only counted from then on

using enum Stat::Format;
constexpr Stat atTheTables[] = {{"ON_STRATEGY_RATIO", "ON_STRATEGY_RATIO", Percent}, {"TOTAL_WINS", "TOTAL_WINS", Plain},
    {"TOTAL_LOSSES", "TOTAL_LOSSES", Plain}, {"HANDS_DEALT", "HANDS_DEALT", Plain},
    {"TOTAL_BLACKJACKS", "TOTAL_BLACKJACKS", Plain}, {"TOTAL_PUSHES", "TOTAL_PUSHES", Plain},
    {"TOTAL_BUSTS", "TOTAL_BUSTS", Plain}, {"TOTAL_SURRENDERS", "TOTAL_SURRENDERS", Plain},
    {"TOTAL_DOUBLE_DOWNS", "TOTAL_DOUBLE_DOWNS", Plain}, {"DOUBLE_DOWN_WINS", "DOUBLE_DOWN_WINS", Plain, true},
    {"TOTAL_SPLITS", "TOTAL_SPLITS", Plain, true}};
constexpr Stat onTheBoards[] = {{"DAYS_IN_TOP_TEN", "DAYS_IN_TOP_TEN", Plain, true},
    {"DAYS_IN_FIRST_PLACE", "DAYS_IN_FIRST_PLACE", Plain, true}, {"DAYS_IN_SECOND_PLACE", "DAYS_IN_SECOND_PLACE", Plain, true},
    {"DAYS_IN_THIRD_PLACE", "DAYS_IN_THIRD_PLACE", Plain, true}};
constexpr Stat ofFriends[]
    = {{"NUMBER_OF_FRIENDS", "NUMBER_OF_FRIENDS", Plain}, {"CHIPS_FROM_FEEDS", "CHIPS_FROM_FEEDS", Currency, true},
        {"CHIPS_FROM_MYSTERY_BOXES", "CHIPS_FROM_MYSTERY_BOXES", Currency, true}};

std::string titleOf(std::string_view key)
{
    return Translation::get("Stats", lowerCase(key));
}

}

void StatsView::fill()
{
    _blocks.clear();
    buildStatBlocks();
    setContextValue("numBlocks", int(_blocks.size()));
    if (auto* list = getList("statBlockList"))
        list->setDataProvider(make<kit::ListCollection>(std::move(_blocks)));
    auto whole = [](double amount) { return amount > 0 ? util::LocUtil::numberToCurrency(amount, false, false) : "0"; };
    setContextText("chipsAmount", whole(summary().chips));
    for (const auto& [name, currency] : {std::pair{"zoltsAmount", "ZOLTS"}, {"victoryTokensAmount", "VICTORY_TOKENS"}}) {
        const double* amount = summary().balances.find(currency);
        setContextText(name, whole(amount ? *amount : 0));
    }
    setContextValue("isPlayer", isOwn());
}

bool StatsView::has(std::string_view game) const
{
    return std::ranges::any_of(
        *_availableGames, [&](const std::string& each) { return each == game || (game == "slots" && each.starts_with("map:")); });
}

bool StatsView::isOwn() const
{
    return _player->identity() && summary().userId == _player->identity()->userId;
}

std::string StatsView::valueOf(const Stat& stat) const
{
    const auto& all = profile().stats;
    const auto* counted = all && !all->gameStats.empty() ? all->gameStats.front().get() : nullptr;
    auto valueOf = [&](const char* key) { return counted ? counted->getStat(key) : 0; };
    const double value = valueOf(stat.key);
    switch (stat.format) {
    case Short:
        return Translation::get("UI", "ShortNumber", {value});
    case Currency:
        return Translation::get("UI", "ShortCurrency", {value});
    case Percent:
        return numberText(std::round(100 * value)) + "%";
    case Fraction:
        return numberText(value) + "/" + numberText(valueOf(stat.of));
    default:
        return numberText(value);
    }
}

void StatsView::add(const char* title, std::span<const Stat> stats)
{
    const bool isOfFirstDays = _player->firstLogin.isSet() && _player->firstLogin.milliseconds < newCounting.milliseconds;
    Value rows = Value::list();
    for (const Stat& stat : stats)
        rows.add(Value::map({{"title", titleOf(stat.title) + (stat.isNew && isOfFirstDays ? " *" : "")}, {"value", valueOf(stat)},
            {"isGreen", stat.isGreen}}));
    _blocks.push_back(Value::map({{"title", Translation::get("UI", title)}, {"stats", rows}}));
}

// Blocks

void StatsView::buildStatBlocks()
{
    static constexpr Stat achievements[] = {{"HIGHEST_CHIP_BALANCE", "HIGHEST_CHIP_BALANCE", Short, true},
        {"WIN_RATIO", "WIN_RATIO", Percent}, {"WINNINGS", "WINNINGS", Short, true}, {"FREE_CHIPS", "FREE_CHIPS", Short, true},
        {"DAYS_PLAYED", "DAYS_PLAYED", Plain}, {"QUESTS_COMPLETED", "QUESTS_COMPLETED", Fraction, false, false, "TOTAL_QUESTS"},
        {"ACHIEVEMENTS_COMPLETED", "ACHIEVEMENTS_COMPLETED", Fraction, false, false, "TOTAL_ACHIEVEMENTS"}};
    static constexpr Stat slots[] = {{"SLOTS_SPINS", "SLOTS_SPINS", Plain}, {"SLOTS_PAYOUT", "SLOTS_PAYOUT"},
        {"SLOTS_LARGEST_PAYOUT", "SLOTS_LARGEST_PAYOUT"}, {"SLOTS_FREE_SPINS", "SLOTS_FREE_SPINS", Plain},
        {"SLOTS_SOCIAL_SPINS", "SLOTS_SOCIAL_SPINS", Plain}, {"SLOTS_BONUS_GAMES", "SLOTS_BONUS_GAMES", Plain},
        {"SLOTS_WIN_10X", "SLOTS_WIN_10X", Plain}, {"SLOTS_WIN_5X", "SLOTS_WIN_5X", Plain},
        {"SLOTS_WIN_2X", "SLOTS_WIN_2X", Plain}, {"SLOTS_MATCH_5", "SLOTS_MATCH_5", Plain},
        {"SLOTS_MATCH_4", "SLOTS_MATCH_4", Plain}, {"SLOTS_MATCH_3", "SLOTS_MATCH_3", Plain}};
    if (has("blackjack"))
        add("profile_achievements", achievements);
    if (has("blackjack"))
        add("profile_blackjack", atTheTables);
    if (has("slots"))
        add("profile_slots", slots);
    add("profile_leaderboard", onTheBoards);
    if (isOwn())
        add("profile_friends", ofFriends);
}

void BlackjackStatsView::buildStatBlocks()
{
    add("profile_blackjack", atTheTables);
    add("profile_leaderboard", onTheBoards);
    if (isOwn())
        add("profile_friends", std::span(ofFriends).first(2));
}

void SlotStatsView::buildStatBlocks()
{
    static constexpr Stat poker[] = {{"HANDS_DEALT", "POKER_ROUNDS_PLAYED", Plain}, {"TOTAL_WINS", "POKER_TOTAL_WINS", Plain},
        {"HAND_WIN_RATIO", "POKER_WIN_RATIO", Percent}, {"TOTAL_SNG_WINS", "POKER_TOURNAMENT_1ST_PLACE", Plain},
        {"TOTAL_CHECKS", "POKER_CHECK", Plain}, {"TOTAL_CALLS", "POKER_CALL", Plain}, {"TOTAL_FOLDS", "POKER_FOLD", Plain},
        {"TOTAL_BETS", "POKER_BET", Plain}, {"TOTAL_RAISES", "POKER_RAISE", Plain}, {"TOTAL_ALLINS", "POKER_ALLINS", Plain}};
    static constexpr Stat slots[] = {{"SLOTS_PAYOUT", "SLOTS_PAYOUT", Short, false, true},
        {"SLOTS_LARGEST_PAYOUT", "SLOTS_LARGEST_PAYOUT"}, {"SLOTS_WINS", "SLOTS_WINS"}, {"SLOTS_SPINS", "SLOTS_SPINS"},
        {"SLOTS_SOCIAL_SPINS", "SLOTS_SOCIAL_SPINS"}, {"SLOTS_PROGRESSIVE_WIN", "SLOTS_PROGRESSIVE_WIN"}};
    static constexpr Stat blackjack[]
        = {{"WINNINGS", "WINNINGS"}, {"BJ_LARGEST_PAYOUT", "BJ_LARGEST_PAYOUT"}, {"TOTAL_WINS", "TOTAL_WINS"},
            {"HANDS_DEALT", "HANDS_DEALT"}, {"TOTAL_BLACKJACKS", "TOTAL_BLACKJACKS"}, {"TOTAL_LOSSES", "TOTAL_LOSSES"}};
    if (has("poker") && (_experiments->has("exp.poker.on") || _experiments->has("exp.mobilePoker.on")))
        add("profile_poker", poker);
    if (has("slots"))
        add("profile_slots", slots);
    if (has("blackjack"))
        add("profile_blackjack", blackjack);
}

void StatsView::describe(Describe<StatsView>& c)
{
    c.base<BaseView>();
}

void BlackjackStatsView::describe(Describe<BlackjackStatsView>& c)
{
    c.base<StatsView>();
}

void SlotStatsView::describe(Describe<SlotStatsView>& c)
{
    c.base<BaseView>();
}

}

namespace ui::listItemRenderer {

// A block: its title, a picture, and its lines.
class StatBlockListItemRenderer : public BaseListItemRenderer {
public:
    StatBlockListItemRenderer()
        : BaseListItemRenderer("statBlockListItemLayout.json")
    {
    }
    static void describe(Describe<StatBlockListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

private:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        if (data.isNone())
            return;
        const std::string title = data["title"].toText();
        if (auto* label = getLocLabel("titleLabel"))
            label->setPlainText(title);
        auto speaksOf = [&](const char* word) { return title.find(word) != title.npos; };
        layout().skinControl("blockImage",
            speaksOf("Slots")             ? "Leaderboard/LeaderboardDecor_Slots"
                : speaksOf("Leaderboard") ? "Leaderboard/LeaderboardDecor_Jackpot"
                                          : "Leaderboard/LeaderboardDecor_BJ");
        if (auto* list = getList("statsList"))
            list->setDataProvider(make<kit::ListCollection>(data["stats"]));
    }
};

}

void view::offerStats(Registry& classes)
{
    classes.add<StatsView, BlackjackStatsView, SlotStatsView, ui::listItemRenderer::StatBlockListItemRenderer>();
}
