#pragma once
#include "games/ActionCommands.h"
#include "slots/SlotsBankModel.h"

namespace model {
class IMasterControlProgram;
}
namespace command::action {

// Base of the commands for what happens at the player's slot machine.
template <class A> class BaseSlotsActionCommand : public ActionCommand<A> {
protected:
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

class SlotsSitActionCommand : public BaseSlotsActionCommand<dataModel::action::SlotsSitAction> {
    void play(const dataModel::action::SlotsSitAction&) override;
};

class SlotsLeaveActionCommand : public BaseSlotsActionCommand<dataModel::action::SlotsLeaveAction> {
    void play(const dataModel::action::SlotsLeaveAction&) override;
    bool sendAway(); // false: the player isn't at a machine any more

    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _displayLobby{"DisplayLobbySignal"};
};

// Plays back the spins of other players. The player's own spins arrive as answers to requests.
class SpinActionCommand : public BaseSlotsActionCommand<dataModel::action::SpinAction> {
    void play(const dataModel::action::SpinAction&) override;
};

}
