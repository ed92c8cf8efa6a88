#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace dataModel {
struct MessagePopupContent;
}
namespace model {
class ConsoleModel;
}
namespace view {
class PopupManager;
}

namespace command::popup {

// Brings up a message at once, also over a modal dialog.
class DisplayMessagePopupCommand : public Command {
public:
    void execute(dataModel::MessagePopupContent&);

private:
    Inject<model::ConsoleModel> _console;
    Inject<view::PopupManager> _popups;
};

}
