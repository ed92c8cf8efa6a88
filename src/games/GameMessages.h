#pragma once
#include "records/MessagePopupContent.h"

namespace games {

// Tells the player why a game can't go on. The only button leads back to the lobby: it dispatches `leave`.
void sendAway(signals::DisplayMessagePopupSignal&, const std::string& title, const std::string& message, BaseSignal& leave);

}
