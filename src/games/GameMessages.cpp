#include "games/GameMessages.h"
#include "doors/ResponsibleGaming.h"
#include "texts/Translation.h"

namespace games {

void sendAway(
    signals::DisplayMessagePopupSignal& showPopup, const std::string& title, const std::string& message, BaseSignal& leave)
{
    if (message == dataModel::ResponsibleGamingDisplayContent::timeIsOver)
        return leave.dispatch();
    showPopup.tell({.title = title, .message = message, .button = "{UI.hudViewLayout_6}", .useKes = true, .next = &leave});
}

void tellOfReturn(signals::DisplayMessagePopupSignal& showPopup)
{
    using util::i18n::Translation;
    showPopup.tell({.title = Translation::get("UI", "back_in_lobby_title"),
        .message = Translation::get("UI", "back_in_lobby_message"),
        .persist = true});
}

}
