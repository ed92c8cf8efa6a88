#include "lobby/LobbyMachines.h"
#include "games/SlotsLobbyModel.h"
#include "games/SlotsUtil.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/StartupData.h"
#include <algorithm>

namespace model {

std::vector<Ref<dataModel::LobbyButtonData2>> LobbyMachines::tiles() const
{
    constexpr int32_t onTrial = 4000; // only for players in an experiment
    std::vector<Ref<dataModel::LobbyButtonData2>> tiles;
    const dataModel::StartupData* startup = _specs->startupData();
    if (!startup)
        return tiles;
    for (const auto* machines : {&startup->slotSpecs, &startup->bjSlotSpecs}) {
        for (const auto& machine : machines->as<dataModel::spec::SlotMachineSpec>()) {
            const bool isShown = machine->lobbyVisible(*_appVersion)
                && (machine->isVisible() || _experiments->has(enums::ActiveExperiments::NOFLOATERS_OR_GIFTOFFERS_ON))
                && (machine->id != onTrial || _experiments->has(enums::ActiveExperiments::AMBER_REEF_ON));
            if (!isShown || machine->mapSlot)
                continue;
            auto tile = _machines->buildSlotsLobbyButtonData(*machine, _pictures->getLobbyIconUrl(*machine));
            if (tile->isActive || tile->startDate.isSet()) // otherwise it is no longer available
                tiles.push_back(std::move(tile));
        }
    }
    std::ranges::stable_sort(tiles, {}, &dataModel::LobbyButtonData2::minLevel);
    return tiles;
}

}
