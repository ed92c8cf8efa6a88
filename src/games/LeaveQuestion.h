#pragma once
#include "records/MessagePopupContent.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

class Injector;

namespace model {
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}

namespace games {

// Asks "Really leave?" for all games. Used in the "..._player_leave" states, which "back" leads to.
class LeaveQuestion : public Scoped {
public:
    // Asks only if ILeavableGame::questionBeforeLeaving() has a question and the player model's forceLeaveTable isn't set.
    // Yes, or no question: dispatches LeaveTableCommandSignal. No: returns to the previous state.
    void ask();

protected:
    void postConstruct() override;

private:
    void stay();

    Ref<dataModel::MessagePopupContent> _question; // null unless the dialog is open
    Call _watch; // checks regularly whether the question is still needed

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"}, _tournamentEnded{"TournamentEndedSignal"};
};

}
