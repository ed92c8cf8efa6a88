#include "profiles/SlotStatsView.h"
#include "base/Text.h"
#include "core/TimeUtil.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "profiles/ProfileStat.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"
#include "server/ExperimentModel.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace view {

using util::i18n::Translation;

namespace {

using P = enums::ProfileStat;

// Values with isNew are only counted from 1 September 2013 on, local time.
bool isBeforeNewCounting(Date day)
{
    return day.isSet() && day.milliseconds + util::TimeUtil::zoneMinutes(day) * 60000. < Date::utc(2013, 9, 1).milliseconds;
}

using enum Stat::Format;
constexpr Stat atTheTables[] = {{P::ON_STRATEGY_RATIO, P::ON_STRATEGY_RATIO, Percent}, {P::TOTAL_WINS, P::TOTAL_WINS, Plain},
    {P::TOTAL_LOSSES, P::TOTAL_LOSSES, Plain}, {P::HANDS_DEALT, P::HANDS_DEALT, Plain},
    {P::TOTAL_BLACKJACKS, P::TOTAL_BLACKJACKS, Plain}, {P::TOTAL_PUSHES, P::TOTAL_PUSHES, Plain},
    {P::TOTAL_BUSTS, P::TOTAL_BUSTS, Plain}, {P::TOTAL_SURRENDERS, P::TOTAL_SURRENDERS, Plain},
    {P::TOTAL_DOUBLE_DOWNS, P::TOTAL_DOUBLE_DOWNS, Plain}, {P::DOUBLE_DOWN_WINS, P::DOUBLE_DOWN_WINS, Plain, true},
    {P::TOTAL_SPLITS, P::TOTAL_SPLITS, Plain, true}};
constexpr Stat onTheBoards[]
    = {{P::DAYS_IN_TOP_TEN, P::DAYS_IN_TOP_TEN, Plain, true}, {P::DAYS_IN_FIRST_PLACE, P::DAYS_IN_FIRST_PLACE, Plain, true},
        {P::DAYS_IN_SECOND_PLACE, P::DAYS_IN_SECOND_PLACE, Plain, true},
        {P::DAYS_IN_THIRD_PLACE, P::DAYS_IN_THIRD_PLACE, Plain, true}};
constexpr Stat ofFriends[]
    = {{P::NUMBER_OF_FRIENDS, P::NUMBER_OF_FRIENDS, Plain}, {P::CHIPS_FROM_FEEDS, P::CHIPS_FROM_FEEDS, Currency, true},
        {P::CHIPS_FROM_MYSTERY_BOXES, P::CHIPS_FROM_MYSTERY_BOXES, Currency, true}};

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

std::string StatsView::valueOf(const Stat& stat) const
{
    const auto& all = profile().stats;
    const auto* counted = all && !all->gameStats.empty() ? all->gameStats.front().get() : nullptr;
    auto valueOf = [&](const char* key) { return counted ? counted->getStat(key) : 0; };
    const double value = valueOf(stat.key);
    switch (stat.format) {
    case Short:
        return util::LocUtil::SHORT_NUMBER().get({value});
    case Currency:
        return util::LocUtil::SHORT_CURRENCY().get({value});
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
    const bool isOfFirstDays = isBeforeNewCounting(_player->firstLogin);
    Value rows = Value::list();
    for (const Stat& stat : stats)
        rows.add(Value::map({{"title", P::getTitle(stat.title) + (stat.isNew && isOfFirstDays ? " *" : "")},
            {"value", valueOf(stat)}, {"isGreen", stat.isGreen}}));
    const std::string_view about = title;
    const char* picture = about == "profile_slots" ? "Slots" : about == "profile_leaderboard" ? "Jackpot" : "BJ";
    _blocks.push_back(Value::map({{"title", Translation::get("UI", title)}, {"picture", picture}, {"stats", rows}}));
}

// Blocks

void StatsView::buildStatBlocks()
{
    static constexpr Stat achievements[] = {{P::HIGHEST_CHIP_BALANCE, P::HIGHEST_CHIP_BALANCE, Short, true},
        {P::WIN_RATIO, P::WIN_RATIO, Percent}, {P::WINNINGS, P::WINNINGS, Short, true},
        {P::FREE_CHIPS, P::FREE_CHIPS, Short, true}, {P::DAYS_PLAYED, P::DAYS_PLAYED, Plain},
        {P::QUESTS_COMPLETED, P::QUESTS_COMPLETED, Fraction, false, false, P::TOTAL_QUESTS},
        {P::ACHIEVEMENTS_COMPLETED, P::ACHIEVEMENTS_COMPLETED, Fraction, false, false, P::TOTAL_ACHIEVEMENTS}};
    static constexpr Stat slots[] = {{P::SLOTS_SPINS, P::SLOTS_SPINS, Plain}, {P::SLOTS_PAYOUT, P::SLOTS_PAYOUT},
        {P::SLOTS_LARGEST_PAYOUT, P::SLOTS_LARGEST_PAYOUT}, {P::SLOTS_FREE_SPINS, P::SLOTS_FREE_SPINS, Plain},
        {P::SLOTS_SOCIAL_SPINS, P::SLOTS_SOCIAL_SPINS, Plain}, {P::SLOTS_BONUS_GAMES, P::SLOTS_BONUS_GAMES, Plain},
        {P::SLOTS_WIN_10X, P::SLOTS_WIN_10X, Plain}, {P::SLOTS_WIN_5X, P::SLOTS_WIN_5X, Plain},
        {P::SLOTS_WIN_2X, P::SLOTS_WIN_2X, Plain}, {P::SLOTS_MATCH_5, P::SLOTS_MATCH_5, Plain},
        {P::SLOTS_MATCH_4, P::SLOTS_MATCH_4, Plain}, {P::SLOTS_MATCH_3, P::SLOTS_MATCH_3, Plain}};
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
    static constexpr Stat poker[] = {{P::HANDS_DEALT, P::POKER_ROUNDS_PLAYED, Plain}, {P::TOTAL_WINS, P::POKER_TOTAL_WINS, Plain},
        {P::HAND_WIN_RATIO, P::POKER_WIN_RATIO, Percent}, {P::TOTAL_SNG_WINS, P::POKER_TOURNAMENT_1ST_PLACE, Plain},
        {P::TOTAL_CHECKS, P::POKER_CHECK, Plain}, {P::TOTAL_CALLS, P::POKER_CALL, Plain}, {P::TOTAL_FOLDS, P::POKER_FOLD, Plain},
        {P::TOTAL_BETS, P::POKER_BET, Plain}, {P::TOTAL_RAISES, P::POKER_RAISE, Plain},
        {P::TOTAL_ALLINS, P::POKER_ALLINS, Plain}};
    static constexpr Stat slots[] = {{P::SLOTS_PAYOUT, P::SLOTS_PAYOUT, Short, false, true},
        {P::SLOTS_LARGEST_PAYOUT, P::SLOTS_LARGEST_PAYOUT}, {P::SLOTS_WINS, P::SLOTS_WINS}, {P::SLOTS_SPINS, P::SLOTS_SPINS},
        {P::SLOTS_SOCIAL_SPINS, P::SLOTS_SOCIAL_SPINS}, {P::SLOTS_PROGRESSIVE_WIN, P::SLOTS_PROGRESSIVE_WIN}};
    static constexpr Stat blackjack[]
        = {{P::WINNINGS, P::WINNINGS}, {P::BJ_LARGEST_PAYOUT, P::BJ_LARGEST_PAYOUT}, {P::TOTAL_WINS, P::TOTAL_WINS},
            {P::HANDS_DEALT, P::HANDS_DEALT}, {P::TOTAL_BLACKJACKS, P::TOTAL_BLACKJACKS}, {P::TOTAL_LOSSES, P::TOTAL_LOSSES}};
    if (has("poker") && _experiments->offersPoker())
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
    c.base<StatsView>();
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
        write("titleLabel", data["title"].toText());
        layout().skinControl("blockImage", "Leaderboard/LeaderboardDecor_" + data["picture"].toText());
        if (auto* list = getList("statsList"))
            list->setDataProvider(make<kit::ListCollection>(data["stats"]));
    }
};

}

std::string enums::ProfileStat::getTitle(std::string_view key)
{
    return util::i18n::Translation::get("Stats", lowerCase(key));
}

void view::offerStats(Registry& classes)
{
    classes.add<StatsView, BlackjackStatsView, SlotStatsView, ui::listItemRenderer::StatBlockListItemRenderer>();
}
