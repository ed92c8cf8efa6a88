#include "doors/Accounts.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    if (!walk.isInLobby())
        return;
    walk.may("record comes anew", [&] { walk.get<service::IPlayerService>().updatePlayerData(); });
    walk.may("returns to the lobby", [&] { walk.signal("ForceReturnToLobbySignal").dispatch(); });
});
