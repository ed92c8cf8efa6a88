#pragma once
#include "lobby/ILobbyService.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"
#include <string>
#include <vector>

namespace model {
class IMasterControlProgram;
}

namespace command::lobby {

// Requests the current tournaments of all games that this build offers.
class GetCurrentTournamentThemeCommand : public Command {
public:
    void execute(bool forBlackjack); // false: only where blackjack can be played

private:
    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::IMasterControlProgram> _mcp;
    Inject<service::ILobbyService> _lobby;
    Inject<BaseSignal> _themeUpdated{"UpdatedTournamentThemeSignal"};
};

}
