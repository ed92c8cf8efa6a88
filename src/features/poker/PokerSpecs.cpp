#include "poker/PokerSpecs.h"
#include "base/Log.h"
#include "core/StringUtil.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"
#include <algorithm>

namespace dataModel::poker {

bool BlindSchedule::operator==(const BlindSchedule& other) const
{
    return smallBlinds == other.smallBlinds && levelDuration == other.levelDuration;
}

Ref<const BlindSchedule> BlindSchedule::BlindScheduleFilter(std::vector<int32_t> smallBlinds)
{
    auto schedule = make<BlindSchedule>();
    schedule->smallBlinds = std::move(smallBlinds);
    return schedule;
}

int BlindSchedule::order(const BlindSchedule* a, const BlindSchedule* b)
{
    if (!a || a->smallBlinds.empty())
        return -1;
    if (!b || b->smallBlinds.empty())
        return 1;
    return (a->smallBlinds[0] > b->smallBlinds[0]) - (a->smallBlinds[0] < b->smallBlinds[0]);
}

void PokerGameSummary::setTheme(std::string theme)
{
    std::erase(theme, ' ');
    _theme = std::move(theme);
}

std::string PokerGameSummary::toString() const
{
    std::string players;
    for (const auto& player : playerIds)
        players += (players.empty() ? "" : ",") + (player ? player->toString() : "");
    return _theme + ":" + std::to_string(gameSpecId) + ":" + numberText(gameId) + "{" + players + "}";
}

void BlindSchedule::describe(Describe<BlindSchedule>& c)
{
    c.fields<&BlindSchedule::smallBlinds, &BlindSchedule::levelDuration>();
}

void PokerGameSummary::describe(Describe<PokerGameSummary>& c)
{
    using T = PokerGameSummary;
    c.base<GameSummary>();
    c.alias("dataModel.summary.PokerGameSummary");
    c.fields<&T::turnTimeout, &T::idleTurnTimeout, &T::currency, &T::minFund, &T::maxFund, &T::seats, &T::players, &T::maxPlayers,
        &T::botCount, &T::locked, &T::limitPoker, &T::blindSchedule>();
    c.property<&T::theme, &T::setTheme>();
}

}

namespace dataModel::spec {

namespace {

template <class List> std::string joined(const List& list, const char* separator = ", ")
{
    std::string text;
    for (const auto& each : list)
        text += (text.empty() ? "" : separator) + numberText(each);
    return text;
}

std::string line(const char* label, const std::string& value)
{
    return std::string(label) + value + "\n";
}

}

int PokerTableSpec::turnSeconds(int idleCount) const
{
    constexpr int absentAfter = 10;
    return (idleCount > absentAfter ? absentTurnTimeout : idleCount > 0 ? idleTurnTimeout : turnTimeout) / 1000;
}

std::string PokerTableSpec::toString() const
{
    return line("tournament: ", tournament ? "true" : "false") + line("theme: ", theme) + line("layout: ", layout)
        + line("maxplayers: ", std::to_string(maxPlayers))
        + line("blinds: [", (blindSchedule ? joined(blindSchedule->smallBlinds) : "") + "]")
        + line("levelDuration: ", blindSchedule ? std::to_string(blindSchedule->levelDuration) : "")
        + line("turnTimeout: ", std::to_string(turnTimeout)) + line("idleTurnTimeout: ", std::to_string(idleTurnTimeout));
}

std::string PokerTournamentTableSpec::toString() const
{
    std::string text = PokerTableSpec::toString() + line("levelRequired: ", std::to_string(levelRequired))
        + line("numPlayersAllowedToWin: ", std::to_string(numPlayersAllowedToWin))
        + line("minPlayersToStart: ", std::to_string(minPlayersToStart)) + line("startingChips: ", std::to_string(startingChips))
        + line("startDelay: ", std::to_string(startDelay)) + line("medalStart: ", std::to_string(medalStart))
        + line("medalMultiplier: ", std::to_string(medalMultiplier));
    text += isSitAndGo()
        ? line("sitAndGo: ", "true")
        : line("round: ", std::to_string(round)) + line("nextTournamentRoundSpecId: ", std::to_string(nextTournamentRoundSpecId));
    text += line("unlockCost: ", std::to_string(unlockCost)) + line("xpAmounts: [", joined(xpAmounts) + "]")
        + line("vtAmounts: [", joined(vtAmounts) + "]");
    if (const auto* prizes = prizeAmounts.find(currency))
        text += line("prizeAmounts: [", joined(*prizes) + "]");
    return text;
}

void PokerTableSpec::describe(Describe<PokerTableSpec>& c)
{
    using T = PokerTableSpec;
    c.base<BaseSpec>();
    c.fields<&T::theme, &T::themeId, &T::matchable, &T::layout, &T::currency, &T::numSeats, &T::minFund, &T::maxFund,
        &T::maxPlayers, &T::turnTimeout, &T::idleTurnTimeout, &T::absentTurnTimeout, &T::limitPoker, &T::blindSchedule,
        &T::blindRatio, &T::playerIdentities, &T::tournament, &T::stakeCategory, &T::speedLevel>();
}

void PokerTournamentTableSpec::describe(Describe<PokerTournamentTableSpec>& c)
{
    using T = PokerTournamentTableSpec;
    c.base<PokerTableSpec>();
    c.fields<&T::levelRequired, &T::numPlayersAllowedToWin, &T::minPlayersToStart, &T::startingChips, &T::startDelay, &T::round,
        &T::nextTournamentRoundSpecId, &T::unlockCost, &T::medalStart, &T::medalMultiplier, &T::vtAmounts, &T::xpAmounts,
        &T::prizeAmounts, &T::fundOptions>();
}

// The lobby's filter

namespace {

bool isSame(const Value& a, const Value& b)
{
    const auto first = a.as<const poker::BlindSchedule>(), second = b.as<const poker::BlindSchedule>();
    return first && second ? *first == *second : a == b;
}

bool contains(const std::vector<Value>& list, const Value& value)
{
    return std::ranges::any_of(list, [&](const Value& each) { return isSame(each, value); });
}

}

PokerTableSpecFilter PokerTableSpecFilter::getDefaultFilter()
{
    PokerTableSpecFilter filter;
    filter.addRequirement("matchable", true);
    filter.addRequirement("tournament", false);
    return filter;
}

void PokerTableSpecFilter::addRequirement(Ref<const poker::BlindSchedule> schedule)
{
    addRequirement("blindSchedule", Value(schedule));
}

void PokerTableSpecFilter::addRequirements(const Value& list)
{
    for (size_t i = 0; i < list.size(); ++i) {
        for (const auto& [name, value] : list[i].entries())
            addRequirement(name, value);
    }
}

void PokerTableSpecFilter::addRequirement(std::string_view name, const Value& value)
{
    const std::pair<std::string_view, bool*> flags[]
        = {{"friendsOnly", &friendsOnly}, {"followingOnly", &followingOnly}, {"hideFull", &hideFull}, {"hideEmpty", &hideEmpty}};
    const auto* flag = std::ranges::find(flags, name, &std::pair<std::string_view, bool*>::first);
    if (flag == std::end(flags) && PropertyRef(classOf<PokerTableSpec>(), name).kind() == PropertyRef::None) {
        log(Level::DEBUG, "[POKER] PokerTableSpecFilter does not contain property \"" + std::string(name) + "\"!");
        return;
    }
    std::vector<Value>& accepted = _requirements[std::string(name)];
    if (value.isNone())
        accepted.clear();
    else if (!contains(accepted, value))
        accepted.push_back(value);
    if (flag != std::end(flags))
        *flag->second = value == Value(true);
}

void PokerTableSpecFilter::clearRequirements()
{
    for (auto& [name, accepted] : _requirements)
        accepted.clear();
}

const std::vector<Value>* PokerTableSpecFilter::requirement(std::string_view name) const
{
    const auto found = _requirements.find(name);
    return found == _requirements.end() || found->second.empty() ? nullptr : &found->second;
}

bool PokerTableSpecFilter::matches(const PokerTableSpec& spec) const
{
    return std::ranges::all_of(_requirements, [&](const auto& requirement) {
        const PropertyRef field(spec.exactClass(), requirement.first);
        return requirement.second.empty() || field.kind() == PropertyRef::None || contains(requirement.second, field.get(spec));
    });
}

std::string PokerTableSpecFilter::toString() const
{
    std::string text;
    for (const auto& [name, accepted] : _requirements) {
        std::string values;
        for (const Value& value : accepted)
            values += (values.empty() ? "" : ",") + value.toText();
        if (!accepted.empty())
            text += (text.empty() ? "\"" : ", \"") + name + "\": [" + values + "]";
    }
    return text;
}

}

namespace util::PokerUtil {

using dataModel::poker::BlindSchedule;
using dataModel::spec::PokerTournamentTableSpec;

Ref<const PokerTableSpec> getSpec(model::IGameSpecs& specs, int32_t id)
{
    if (auto spec = specs.getSpec<PokerTableSpec>(id))
        return spec;
    return Ref<const PokerTableSpec>(specs.getSpec<PokerTournamentTableSpec>(id).get());
}

std::vector<Ref<const PokerTableSpec>> getAllCashGameSpecs(model::IGameSpecs& specs)
{
    auto all = specs.getSpecs<PokerTableSpec>();
    std::ranges::stable_sort(all, {}, [](const auto& spec) { return spec->id; });
    return all;
}

std::vector<Ref<const PokerTournamentTableSpec>> getAllTournamentSpecs(model::IGameSpecs& specs)
{
    auto all = specs.getSpecs<PokerTournamentTableSpec>();
    std::ranges::stable_sort(all, {}, [](const auto& spec) { return spec->id; });
    return all;
}

std::vector<Value> getAllPossibleValues(model::IGameSpecs& specs, std::string_view field)
{
    std::vector<Value> values;
    const PropertyRef property(classOf<PokerTableSpec>(), field);
    const auto all = getAllCashGameSpecs(specs);
    for (const auto& spec : all) {
        const Value value = property.get(*spec);
        const auto schedule = value.as<const BlindSchedule>();
        const bool isKnown = std::ranges::any_of(values, [&](const Value& known) {
            const auto other = known.as<const BlindSchedule>();
            return schedule && other ? *schedule == *other : known == value;
        });
        if (!value.isNone() && !isKnown)
            values.push_back(value);
    }
    if (field == "id" || field == "minimumClientVersion")
        return values;
    const bool isNumber = field != "stakeCategory" && field != "speedLevel";
    std::ranges::stable_sort(values, [&](const Value& a, const Value& b) {
        if (field == "blindSchedule")
            return BlindSchedule::order(b.as<const BlindSchedule>().get(), a.as<const BlindSchedule>().get()) > 0;
        if (isNumber && a.kind() == Value::Kind::Number && b.kind() == Value::Kind::Number)
            return a.toNumber() < b.toNumber();
        return StringUtil::lowerCase(a.toText()) < StringUtil::lowerCase(b.toText());
    });
    return values;
}

std::vector<int32_t> getMatchingSpecs(model::IGameSpecs& specs, const dataModel::spec::PokerTableSpecFilter& filter)
{
    std::vector<int32_t> ids;
    const auto take = [&](const auto& all) {
        for (const auto& spec : all) {
            if (filter.matches(*spec))
                ids.push_back(spec->id);
        }
    };
    const std::vector<Value>* tournament = filter.requirement("tournament");
    if (tournament && tournament->front().truth())
        take(getAllTournamentSpecs(specs));
    else
        take(getAllCashGameSpecs(specs));
    return ids;
}

}
