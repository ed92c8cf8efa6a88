#include "view/LobbyMapSlotsView.h"

namespace view {

LobbyMapSlotsView::LobbyMapSlotsView(std::string viewLayoutUrl, int32_t mapSpecId)
    : BaseView(std::move(viewLayoutUrl))
    , _mapSpecId(mapSpecId)
{
}

void LobbyMapSlotsView::addedToStage()
{
    _clock = _processes->createMiniProcessManager(NAME);
    _showLobby->dispatch(); // a logout from a game waits for it
}

void LobbyMapSlotsView::removeFromStage()
{
    std::exchange(_clock, nullptr)->dispose();
}

}
