#pragma once
#include "display/Forward.h"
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
class ViewLayerManager;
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

class DisplayMessagePopupOnLayerCommand : public Command {
public:
    void execute(dataModel::MessagePopupContent&, const std::string& layer);

private:
    Inject<model::ConsoleModel> _console;
    Inject<view::ViewLayerManager> _layers;
};

class DisplayMessagePopupOnParentCommand : public Command {
public:
    void execute(dataModel::MessagePopupContent&, display::Container& parent);

private:
    Inject<model::ConsoleModel> _console;
};

class ClearAllPopupsCommand : public Command {
public:
    void execute();

private:
    Inject<view::PopupManager> _popups;
};

}
