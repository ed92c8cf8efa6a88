#include "lobby/LobbyGridView2.h"

namespace view {

LobbyGridView2::LobbyGridView2(std::string viewLayoutUrl)
    : BaseView(std::move(viewLayoutUrl))
{
}

void LobbyGridView2::addedToStage()
{
    if (Ref<processes::MiniProcessManager> old = _processes->getMiniProcessManager(NAME))
        old->dispose(); // from the lobby that fades out
    _clock = _processes->createMiniProcessManager(NAME);
}

void LobbyGridView2::removeFromStage()
{
    if (auto clock = std::exchange(_clock, nullptr))
        clock->dispose();
}

LobbySlotsView2::LobbySlotsView2()
    : LobbyGridView2("lobbySlotsViewLayout2.json")
{
    _showActivity = false;
}

LobbyMainView::LobbyMainView()
    : BaseView("lobbyMainViewLayout.json")
{
    _showActivity = false;
}

}
