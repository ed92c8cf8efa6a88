#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    if (!walk.isInLobby())
        return;
    walk.may("record comes anew", [&] { walk.signal("PlayerDataCommandSignal").dispatch(); });
    walk.may("returns to the lobby", [&] { walk.signal("ForceReturnToLobbySignal").dispatch(); });
});
