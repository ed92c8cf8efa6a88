#include "lobby/GetCurrentTournamentThemeCommand.h"
#include "games/IMasterControlProgram.h"
#include "records/GameType.h"

namespace command::lobby {

void GetCurrentTournamentThemeCommand::execute(bool forBlackjack)
{
    const std::string& game = _mcp->getCurrentGameType();
    const bool asksBlackjack = (forBlackjack || game == enums::GameType::ALL || game == enums::GameType::BLACKJACK)
        && std::ranges::find(*_games, "blackjack") != _games->end();
    const bool asksSlots
        = std::ranges::any_of(*_games, [](const std::string& each) { return each == "slots" || each.starts_with("map:"); });
    if (asksBlackjack)
        _lobby->getCurrentBJTournamentTheme();
    if (asksSlots)
        _lobby->getCurrentSlotsTournamentTheme();
    if (!asksBlackjack && !asksSlots)
        _themeUpdated->dispatch(); // the lobby waits for this signal
}

}
