#include "command/lobby/GetTournamentThemeCommand.h"
#include "enums/GameType.h"
#include "model/IMasterControlProgram.h"

namespace command::lobby {

void GetTournamentThemeCommand::execute()
{
    const std::string game = _mcp->getCurrentGameType();
    const bool isBlackjack = game == enums::GameType::ALL || game == enums::GameType::BLACKJACK;
    if (isBlackjack && std::ranges::find(*_games, "blackjack") != _games->end())
        _lobby->getCurrentBJTournamentTheme();
    if (std::ranges::any_of(*_games, [](const std::string& each) { return each == "slots" || each.starts_with("map:"); }))
        _lobby->getCurrentSlotsTournamentTheme();
}

}
