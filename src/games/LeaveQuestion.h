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

// "Really leave?", for all games that stand in their "..._player_leave" state because the player has pressed "back".
class LeaveQuestion : public Scoped {
public:
    // He is asked if he has something to lose, as the game's ILeavableGame tells, and nobody sends him away.
    // LeaveTableCommandSignal takes him out; who stays is where he was.
    void ask();

protected:
    void postConstruct() override;

private:
    void stay();

    Ref<dataModel::MessagePopupContent> _question; // while it is open
    Call _watch; // over what he would lose

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"}, _tournamentEnded{"TournamentEndedSignal"};
};

}
