#include "games/SlotsUtil.h"
#include "core/ProcessManager.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "server/StartupData.h"

namespace util {

Ref<const dataModel::spec::SlotMachineSpec> SlotsUtil::getStartupDataSlotsSpec(int32_t specId) const
{
    const dataModel::StartupData* startup = _specs->startupData();
    if (!startup)
        return nullptr;
    for (const auto* list : {&startup->slotSpecs, &startup->bjSlotSpecs}) {
        for (const auto& spec : list->as<SlotMachineSpec>()) {
            if (spec->id == specId)
                return spec;
        }
    }
    return nullptr;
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

Value SlotsUtil::getSpecDataObj(int32_t specId) const
{
    const dataModel::StartupData* startup = _specs->startupData();
    const bool isBlackjack = startup
        && std::ranges::any_of(startup->bjSlotSpecs.as<SlotMachineSpec>(), [&](const auto& each) { return each->id == specId; });
    return Value::map({{"specs",
        Value::map({{"type", isBlackjack ? "BJSlotMachineSpec" : "SlotMachineSpec"}, {"ids", Value::list({specId})}})}});
}

std::string SlotsUtil::getSplashLayoutPath(const SlotMachineSpec& machine)
{
    if (std::string layout = machine.splashLayout(); !layout.empty())
        return layout;
    const std::string& theme = machine.theme();
    std::string file = theme;
    if (!file.empty())
        file[0] = char(std::tolower(static_cast<unsigned char>(file[0])));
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
    return machine.lobbyVisible(*_appVersion) && machine.isVisible() && machine.isEnabled();
}

bool SlotsUtil::isComingSoon(const SlotMachineSpec& machine) const
{
    return machine.releaseDate.isSet() && _processes->serverNow().milliseconds < machine.releaseDate.milliseconds;
}

// New machines are shown to more players than those of their level.
bool SlotsUtil::isLocked(const SlotMachineSpec& machine) const
{
    constexpr double day = 86'400'000;
    const auto& settings = _specs->settings();
    const double age = _processes->serverNow().milliseconds - machine.releaseDate.milliseconds;
    const bool isFeatured = machine.releaseDate.isSet() && age <= settings.slotsFeaturedGameDurationInDays * day;
    return isComingSoon(machine)
        || _player->isSpecLocked(machine.id, isFeatured ? settings.slotsFeaturedGameMinLevel : machine.minLevel());
}

}
