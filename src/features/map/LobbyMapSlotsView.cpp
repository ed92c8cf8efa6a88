#include "map/LobbyMapSlotsView.h"

namespace view {

LobbyMapSlotsView::LobbyMapSlotsView(std::string viewLayoutUrl, int32_t mapSpecId)
    : BaseView(std::move(viewLayoutUrl))
    , _mapSpecId(mapSpecId)
{
    _waitsForPictures = true;
    trackProgress = trackLoaderProgress = true;
}

void LobbyMapSlotsView::addedToStage()
{
    if (Ref<processes::MiniProcessManager> old = _processes->getMiniProcessManager(NAME))
        old->dispose(); // the clock of the previous map, which is being removed
    _clock = _processes->createMiniProcessManager(NAME);
    _showLobby->dispatch(); // a logout from within a game waits for this signal
}

void LobbyMapSlotsView::removeFromStage()
{
    std::exchange(_clock, nullptr)->dispose();
}

}
