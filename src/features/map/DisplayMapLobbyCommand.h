#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

namespace model {
class IGameSpecs;
class IMasterControlProgram;
class ProgressTrackerModel;
}
namespace sounds {
class ISoundManager;
}

namespace command::lobby {

class EntryRewards;
class LobbyPlace;

// Opens the map of the slot machines behind the loading view.
class DisplayMapLobbyCommand : public Command {
public:
    void execute(int32_t mapSpecId);

private:
    Inject<EntryRewards> _rewards;
    Inject<LobbyPlace> _place;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<sounds::ISoundManager> _sounds;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _showLoading{"ShowLoadingViewSignal"};
};

}
