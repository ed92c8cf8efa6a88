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

// Asks "Really leave?" for all games.
class LeaveQuestion : public Scoped {
public:
    // Calls `leave` after "yes", or at once if ILeavableGame::questionBeforeLeaving() has no question or the player model's
    // forceLeaveTable is set. Calls `stay` after "no", and when the question is no longer needed. If `leave` leads to ask()
    // again, there is no second question.
    void ask(Callback<> leave, Callback<> stay = {});
    // For the "..._player_leave" states, which "back" leads to. Yes: dispatches LeaveTableCommandSignal. No: returns to the
    // previous state.
    void ask();

protected:
    void postConstruct() override;

private:
    void close();
    void stay();

    Ref<dataModel::MessagePopupContent> _question; // null unless the dialog is open
    Callback<> _stay;
    bool _isLeaving = false; // while `leave` runs
    Call _watch; // checks regularly whether the question is still needed

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"}, _tournamentEnded{"TournamentEndedSignal"};
};

}
