#pragma once
#include "doors/Collections.h"
#include "view/BaseView.h"

namespace view {

// The lobby of the slot machines: a map that scrolls sideways.
class LobbyMapSlotsView : public BaseView {
public:
    static constexpr const char* NAME = "LobbyMapSlotsView"; // also the name of the clock for the layout's animations
    LobbyMapSlotsView(std::string viewLayoutUrl, int32_t mapSpecId);

    int32_t mapSpecId() const { return _mapSpecId; }
    ICollectionTray* collectionTray() const { return getControl<ICollectionTray>("collectionTray", true); } // none on some maps
    BaseSignal ftueFinishedSignal{"LobbyMapSlotsView_ftueFinishedSignal"}; // the player has closed the map's help

protected:
    void addedToStage() override;
    void removeFromStage() override;

private:
    const int32_t _mapSpecId;
    Ref<processes::MiniProcessManager> _clock;
    Inject<processes::ProcessManager> _processes;
    Inject<BaseSignal> _showLobby{"ShowLobbySignal"};
};

}
