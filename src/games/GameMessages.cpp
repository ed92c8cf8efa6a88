#include "games/GameMessages.h"

namespace games {

void sendAway(
    signals::DisplayMessagePopupSignal& showPopup, const std::string& title, const std::string& message, BaseSignal& leave)
{
    showPopup.tell({.title = title, .message = message, .button = "{UI.hudViewLayout_6}", .useKes = true, .next = &leave});
}

}
