#pragma once
#include "records/MessagePopupContent.h"
#include "texts/Translation.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace command::popup {

// The player has turned the game off at the social network.
class DisplayFacebookAppPermissionErrorPopup : public Command {
public:
    void execute()
    {
        auto text = [](const char* key) { return util::i18n::Translation::get("UI", key); };
        auto notice = make<dataModel::MessagePopupContent>();
        notice->title = text("facebookAppPermissionTitle");
        notice->message = text("facebookAppPermissionBody");
        notice->button = text("generic_ok");
        _showPopup->dispatch(*notice);
    }

private:
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

}
