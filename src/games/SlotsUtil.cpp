#include "games/SlotsUtil.h"
#include "base/Text.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/LobbySpecs.h"
#include "server/ExperimentModel.h"
#include "server/StartupData.h"

namespace util {

Ref<const dataModel::spec::SlotMachineSpec> SlotsUtil::getStartupDataSlotsSpec(int32_t specId) const
{
    const dataModel::StartupData* startup = _specs->startupData();
    return startup ? startup->machine(specId) : nullptr;
}

Ref<const dataModel::spec::SlotMachineSpec> SlotsUtil::getSlotsSpec(int32_t specId) const
{
    for (const char* type : {"SlotMachineSpec", "BJSlotMachineSpec"}) {
        const auto spec = _specs->getSpec(type, specId);
        if (auto* machine = dynamic_cast<const SlotMachineSpec*>(spec.get()))
            return machine;
    }
    return nullptr;
}

bool SlotsUtil::isBlackjack(int32_t specId) const
{
    const dataModel::StartupData* startup = _specs->startupData();
    return startup
        && std::ranges::any_of(startup->bjSlotSpecs.as<SlotMachineSpec>(), [&](const auto& each) { return each->id == specId; });
}

Value SlotsUtil::getSpecDataObj(int32_t specId) const
{
    return Value::map({{"specs",
        Value::map({{"type", isBlackjack(specId) ? "BJSlotMachineSpec" : "SlotMachineSpec"}, {"ids", Value::list({specId})}})}});
}

std::string SlotsUtil::getSplashLayoutPath(const SlotMachineSpec& machine)
{
    if (std::string layout = machine.splashLayout(); !layout.empty())
        return layout;
    const std::string& theme = machine.theme();
    std::string file = theme;
    if (!file.empty())
        file[0] = lowerCase(file[0]);
    return "slots/" + theme + "/" + file + "SplashLayout.json";
}

std::vector<int32_t> SlotsUtil::getValidLineBetsByLevel(int32_t level, const SlotMachineSpec& machine)
{
    const std::vector<int32_t>* best = nullptr;
    int32_t from = 0;
    for (const auto& [start, bets] : machine.validLineBetsByLevel) {
        if (start <= level && (!best || start > from)) {
            best = &bets;
            from = start;
        }
    }
    return best ? *best : std::vector<int32_t>();
}

bool SlotsUtil::hasNewValidLineBets(int32_t level, const SlotMachineSpec& machine)
{
    return machine.validLineBetsByLevel.has(level);
}

bool SlotsUtil::isAvailable(const SlotMachineSpec& machine) const
{
    return machine.lobbyVisible(*_appVersion) && machine.isVisible() && machine.isEnabled(_processes->serverNow());
}

namespace {

// Both ends are included.
bool isWithin(Date start, int32_t days, Date now)
{
    constexpr double day = 86'400'000;
    return start.milliseconds <= now.milliseconds && now.milliseconds <= start.milliseconds + days * day;
}

}

Ref<dataModel::LobbyButtonData2> SlotsUtil::buildSlotsLobbyButtonData(
    const SlotMachineSpec& machine, const std::string& lobbyIconUrl) const
{
    auto tile = make<dataModel::LobbyButtonData2>();
    tile->setTheme(machine.theme(), machine.id, machine.id, machine.getThemeName());
    tile->name = machine.name;
    tile->isBJSlot = isBlackjack(machine.id);
    tile->minLevel = machine.minLevel();
    tile->locked = _player->isSpecLocked(machine.id, tile->minLevel);
    tile->lobbyIcon = lobbyIconUrl;
    tile->levelHappyHour = machine.levelWindow && machine.levelWindow->isActive();
    tile->highLimit = machine.highLimit;
    tile->jackpotAmount = machine.progressiveInitialAmount;
    tile->contributionRatio = machine.progressiveContributionRatio;

    const Date now = _processes->serverNow();
    const auto window = machine.enabledDateTimeWindow(now);
    tile->isActive = machine.isEnabled(now) || _experiments->has(enums::ActiveExperiments::NOFLOATERS_OR_GIFTOFFERS_ON);
    if (window)
        (tile->isActive ? tile->endDate : tile->startDate) = tile->isActive ? window->end : window->start;
    addBadges(*tile, machine);
    return tile;
}

void SlotsUtil::addBadges(dataModel::LobbyButtonData2& tile, const SlotMachineSpec& machine) const
{
    const auto& settings = _specs->settings();
    const Date now = _processes->serverNow(), released = machine.releaseDate;
    tile.comingSoon = (released.isSet() && now.milliseconds < released.milliseconds)
        || (!machine.minimumClientVersion.empty() && VersionUtil::compare(*_appVersion, machine.minimumClientVersion) < 0);
    if (tile.comingSoon) {
        tile.minLevel = dataModel::LobbyButtonData2::comingSoonLevel;
        tile.locked = true;
        return;
    }
    tile.newRelease = isWithin(released, settings.slotsNewGameDurationInDays, now);
    tile.updatedRelease = !tile.newRelease && isWithin(machine.updatedDate, settings.slotsUpdatedGameDurationInDays, now);
    const auto featured = _specs->getSpec<dataModel::spec::FeaturedGameSpec>(machine.id);
    tile.featuredGame = featured && featured->startDate.isSet()
        ? isWithin(featured->startDate, featured->durationInDays, now)
        : isWithin(released, settings.slotsFeaturedGameDurationInDays, now);
    if (tile.featuredGame) { // a featured machine may be open to lower levels
        tile.minLevel = settings.slotsFeaturedGameMinLevel;
        tile.locked = _player->isSpecLocked(machine.id, tile.minLevel);
    }
}

bool SlotsUtil::isComingSoon(const SlotMachineSpec& machine) const
{
    return buildSlotsLobbyButtonData(machine, {})->comingSoon;
}

bool SlotsUtil::isLocked(const SlotMachineSpec& machine) const
{
    return buildSlotsLobbyButtonData(machine, {})->locked;
}

}
