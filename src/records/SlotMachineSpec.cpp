#include "records/SlotMachineSpec.h"
#include "core/MathUtil.h"
#include "core/TimeUtil.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

// Where it is played at only at times, it shows no longer than until the last of them.
bool SlotMachineSpec::isVisible() const
{
    if (!whenVisible)
        return true;
    const Date now = util::TimeUtil::now();
    return std::ranges::any_of(*whenVisible, [&](const DateTimeWindow& window) {
        const auto shown = window.openingAt(now);
        auto meets = [&](const DateTimeWindow& other) {
            const auto open = other.openingAt(now);
            return !shown.end.isSet() || !open.end.isSet()
                || (open.start.milliseconds <= shown.end.milliseconds && open.end.milliseconds >= now.milliseconds);
        };
        return shown.contains(now) && (!whenEnabled || std::ranges::any_of(*whenEnabled, meets));
    });
}

bool SlotMachineSpec::isEnabled() const
{
    const Date now = util::TimeUtil::now();
    return !whenEnabled
        || std::ranges::any_of(*whenEnabled, [&](const DateTimeWindow& window) { return window.withinRange(now); });
}

bool SlotMachineSpec::lobbyVisible(std::string_view clientVersion) const
{
    return !tournament
        && (minimumClientVersion.empty() || clientVersion.empty()
            || util::VersionUtil::compare(clientVersion, minimumClientVersion) >= 0);
}

int32_t SlotMachineSpec::getMaxBet() const
{
    int32_t most = 0;
    for (const auto& [level, bets] : validLineBetsByLevel)
        most = bets.empty() ? most : std::max(most, bets.back());
    return most;
}

void SlotMachineSpec::describe(Describe<SlotMachineSpec>& c)
{
    using T = SlotMachineSpec;
    c.base<BaseSpec>();
    c.fields<&T::minLevel, &T::releaseDate, &T::mapTickets, &T::tournament, &T::whenVisible, &T::whenEnabled, &T::paylines,
        &T::validLineBetsByLevel>();
}

}
