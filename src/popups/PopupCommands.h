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

// Shows a message at once, even above a modal dialog.
class DisplayMessagePopupCommand : public Command {
public:
    void execute(dataModel::MessagePopupContent&);

private:
    Inject<model::ConsoleModel> _console;
    Inject<view::PopupManager> _popups;
};

}
