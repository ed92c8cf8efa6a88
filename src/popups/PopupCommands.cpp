#include "popups/PopupCommands.h"
#include "core/ConsoleModel.h"
#include "popups/MessagePopupDialogView.h"
#include "view/PopupManager.h"

namespace command::popup {

using dataModel::MessagePopupContent;
using view::MessagePopupDialogView;

namespace {

void note(model::ConsoleModel& console, const MessagePopupContent& content)
{
    console.logDebug("DisplayMessagePopup::execute() - Title: \"" + content.title + "\" - Message: \"" + content.message + "\"");
}

}

void DisplayMessagePopupCommand::execute(MessagePopupContent& content)
{
    note(*_console, content);
    _popups->addPopup(make<MessagePopupDialogView>(&content, content.useKes),
        {.modal = content.modal, .queueable = false, .persist = content.persist});
}

void DisplayMessagePopupOnLayerCommand::execute(MessagePopupContent& content, const std::string& layer)
{
    note(*_console, content);
    _layers->layerAddChild(layer, make<MessagePopupDialogView>(&content));
}

void DisplayMessagePopupOnParentCommand::execute(MessagePopupContent& content, display::Container& parent)
{
    note(*_console, content);
    parent.addChild(make<MessagePopupDialogView>(&content));
}

void ClearAllPopupsCommand::execute()
{
    _popups->clearAllPopups(true);
}

}
