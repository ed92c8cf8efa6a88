#include "popups/PopupCommands.h"
#include "core/ConsoleModel.h"
#include "popups/MessagePopupDialogView.h"
#include "view/PopupManager.h"

namespace command::popup {

using dataModel::MessagePopupContent;
using view::MessagePopupDialogView;

void DisplayMessagePopupCommand::execute(MessagePopupContent& content)
{
    _console->logDebug(
        "DisplayMessagePopup::execute() - Title: \"" + content.title + "\" - Message: \"" + content.message + "\"");
    _popups->addPopup(make<MessagePopupDialogView>(&content, content.useKes),
        {.modal = content.modal, .queueable = false, .persist = content.persist});
}

}
