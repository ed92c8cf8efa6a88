#pragma once
#include "records/MessagePopupContent.h"

namespace games {

// Tells the player why a game can't go on. The only button leads back to the lobby: it dispatches `leave`. Who has reached a time
// limit goes there at once, because an event says why.
void sendAway(signals::DisplayMessagePopupSignal&, const std::string& title, const std::string& message, BaseSignal& leave);

// Tells the player that the game has ended by itself. Call it after the return to the lobby.
void tellOfReturn(signals::DisplayMessagePopupSignal&);

}
