#pragma once
#include "records/MessagePopupContent.h"
#include "texts/Translation.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace command::popup {

// Shown when the player has disabled the game at the social network.
class DisplayFacebookAppPermissionErrorPopup : public Command {
public:
    void execute()
    {
        auto text = [](const char* key) { return util::i18n::Translation::get("UI", key); };
        _showPopup->tell({.title = text("facebookAppPermissionTitle"),
            .message = text("facebookAppPermissionBody"),
            .button = text("generic_ok")});
    }

private:
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

}
