#pragma once
#include "games/ActionCommands.h"
#include "slots/SlotsBankModel.h"

namespace model {
class IMasterControlProgram;
}
namespace command::action {

class SlotsSitActionCommand : public ActionCommand<dataModel::action::SlotsSitAction> {
    void play(const dataModel::action::SlotsSitAction&) override;
    Inject<model::SlotsBankModel> _bank;
};

class SlotsLeaveActionCommand : public ActionCommand<dataModel::action::SlotsLeaveAction> {
    void play(const dataModel::action::SlotsLeaveAction&) override;
    bool sendAway(); // false: the player isn't at a machine any more

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _displayLobby{"DisplayLobbySignal"};
};

// Plays back the spins of other players. The player's own spins arrive as answers to his requests.
class SpinActionCommand : public ActionCommand<dataModel::action::SpinAction> {
    void play(const dataModel::action::SpinAction&) override;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
