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
    ui::controls::VAVIvade::clearCache(); // the figures of the game that the player comes from
    addLayer(BACKGROUND);
    addLayer(LOBBY);
}

// No lobby before the player is known.
void LobbyView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addDependency(*_player);
}

}
