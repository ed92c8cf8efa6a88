#include "map/DisplayMapLobbyCommand.h"
#include "base/Log.h"
#include "core/ProgressTrackerModel.h"
#include "games/MasterControlProgram.h"
#include "lobby/DisplayLobbyCommand.h"
#include "map/LobbyMapSlotsView.h"
#include "map/SlotsMapSpec.h"
#include "records/IGameSpecs.h"
#include "sounds/ISoundManager.h"

namespace command::lobby {

void DisplayMapLobbyCommand::execute(int32_t mapSpecId)
{
    const auto spec = _specs->getSpec<dataModel::spec::SlotsMapSpec>(mapSpecId);
    if (!spec) { // the current screen stays
        log(Level::ERROR, "There is no map " + std::to_string(mapSpecId));
        return;
    }
    _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_LOBBY);
    _hideLobby->dispatch();
    _sounds->stopMusic();
    _showLoading->dispatch();
    if (const char* map = model::MasterControlProgram::STATE_MAP_SLOTS_LOBBY; _mcp->currentState() != map)
        _mcp->setState(map);
    _rewards->openSubscriptions();
    // This comes last, since a logout may continue as soon as a lobby is shown.
    _place->show(make<view::LobbyMapSlotsView>(spec->mainLayout, mapSpecId));
}

}
