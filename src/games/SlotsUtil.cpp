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
