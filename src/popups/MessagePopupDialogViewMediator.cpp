#include "popups/MessagePopupDialogViewMediator.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

void MessagePopupDialogViewMediator::registerListeners()
{
    addButtonListeners("okButton", &MessagePopupDialogViewMediator::confirm);
    addButtonListeners("cancelButton", &MessagePopupDialogViewMediator::onCloseClick);
    listen(view().content->withdrawn, [this] { closeDialog(); });
}

void MessagePopupDialogViewMediator::showButton(const char* id, const std::optional<std::string>& label)
{
    auto* button = getButton(id);
    if (!button)
        return;
    button->setVisible(label.has_value());
    if (label)
        button->setPlainText(util::i18n::Translation(*label).get());
}

void MessagePopupDialogViewMediator::viewLoaded()
{
    const dataModel::MessagePopupContent& content = *view().content;
    showButton("okButton", content.button);
    showButton("cancelButton", content.cancelButton);
    for (const char* id : {"closeButton", "closeButtonGroup"})
        setShownIfThere(id, content.closeButton);
    setShownIfThere("dialogTitleBitmap", content.bitmapTitleVisible);
    write("titleLabel", content.title);
    write("subtitleLabel", content.message);
    layout().invalidateControls();
}

void MessagePopupDialogViewMediator::confirm()
{
    if (BaseSignal* signal = view().content->buttonSignal)
        signal->dispatch();
    closeDialog();
}

void MessagePopupDialogViewMediator::onCloseClick()
{
    // With only one answer, closing the dialog counts as that answer.
    const dataModel::MessagePopupContent& content = *view().content;
    const bool isOnlyAnswer = content.button && !content.cancelButton && !content.closeButton;
    if (BaseSignal* signal = isOnlyAnswer ? content.buttonSignal : content.closeSignal)
        signal->dispatch();
    closeDialog();
}

}
