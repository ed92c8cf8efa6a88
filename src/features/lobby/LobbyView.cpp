#include "lobby/LobbyView.h"
#include "doors/Accounts.h"
#include "ui/controls/VAVIvade.h"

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
    ui::controls::VAVIvade::clearCache(); // drops the animations of the previous game
    addLayer(BACKGROUND);
    addLayer(LOBBY);
}

// The lobby waits for the player's record.
void LobbyView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addDependency(*_player);
}

}
