#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class IMasterControlProgram;
class LoginModel;
class ProgressTrackerModel;
}

namespace games {

class LeaveQuestion;

// Takes the player from any lobby or game to any other one. Everybody who opens a game outside of its own lobby does it with this
// class, so that no game opens, or is paid for, before the application has reached its state.
class Travel : public Scoped {
public:
    enum Way { Direct, Covered }; // Covered: the loading view is shown before. It always is if the player comes from a game.
    // Calls `open` when the application is in `state`. If its owner has gone by then, the lobby opens instead. If the player is
    // in a game, that is left first; see leave() for `stays`.
    void go(const std::string& state, Callback<> open, Way = Direct, Callback<> stays = {});
    // Leaves the current game for its lobby, after a question if the player would lose something. Calls `agreed` before
    // leaving; in a lobby at once. Calls `stays` if the answer is no.
    void leave(Callback<> agreed, Callback<> stays = {});

    // Called instead of opening a lobby, when the loading view covers the game that was left. False: the player wants to go to
    // the lobby.
    bool goOn();
    void forget(); // the player stays, or is called back to the lobby

protected:
    void postConstruct() override;

private:
    Callback<> _next; // after the current game was left
    Call _journey;

    Inject<LeaveQuestion> _question;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _leaveTable{"LeaveTableCommandSignal"}, _displayLobby{"DisplayLobbySignal"};
};

}
