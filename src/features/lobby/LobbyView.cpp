#include "lobby/LobbyView.h"
#include "doors/Accounts.h"

namespace view {

LobbyView::LobbyView()
    : BaseView("lobbyViewLayout.json")
{
    setName(NAME);
    _showActivity = false;
    trackProgress = trackLoaderProgress = true;
}

void LobbyView::addedToStage()
{
    addLayer(BACKGROUND);
    addLayer(LOBBY);
}

// No lobby before the player is known.
void LobbyView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addDependency(*_player);
}

}
