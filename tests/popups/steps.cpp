#include "popups/MessagePopupDialogView.h"
#include "view/PopupManager.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    auto& popups = walk.get<view::PopupManager>();
    const bool persists = walk.pick(2) == 0;
    walk.may("a dialog comes", [&popups, persists] {
        auto notice = make<dataModel::MessagePopupContent>();
        notice->button = "OK";
        notice->closeButton = true;
        popups.addPopup(make<view::MessagePopupDialogView>(notice), {.persist = persists});
    });
    if (Ref<view::BaseDialog2View> dialog = popups.getPopupByClass<view::BaseDialog2View>()) {
        for (const char* button : {"okButton", "cancelButton", "closeButton"})
            walk.may(std::string("presses ") + button, [&walk, dialog, button] { walk.pressButton(*dialog, button); });
    }
});
