#include "Kernel.h"
#include "blackjack/TableService.h"
#include "games/MasterControlProgram.h"
#include "games/Travel.h"
#include "wiring/Command.h"

namespace command {

namespace {

// Base of the commands that seat the player at a blackjack table. A player in another game leaves it first.
class SitCommand : public Command {
protected:
    template <class F> void sitDown(F sit)
    {
        const bool isLeaving = _mcp->currentState() == model::MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE;
        if (_mcp->isCurrentStateLobby() || (_mcp->isCurrentStateBlackjack() && !isLeaving))
            return sit();
        stay();
        const auto arrive = [this, sit] {
            sit();
            finish();
        };
        _travel->go(
            model::MasterControlProgram::STATE_BLACKJACK_GAME, bind(arrive), games::Travel::Direct, bind([this] { finish(); }));
    }

    Inject<service::TableService> _service;

private:
    Inject<games::Travel> _travel;
    Inject<model::IMasterControlProgram> _mcp;
};

class SitAtThemeCommand : public SitCommand {
public:
    void execute(const std::string& theme)
    {
        sitDown([this, theme] { _service->sitAtTheme(theme); });
    }
};

class SitWithFriendCommand : public SitCommand {
public:
    void execute(const std::string& friendId, int32_t specId)
    {
        sitDown([this, friendId, specId] { _service->sitWithFriend(friendId, specId); });
    }
};

class SitAtTableCommand : public SitCommand {
public:
    void execute(double tableId, int32_t specId)
    {
        sitDown([this, tableId, specId] { _service->sitAtTable(toInt32(tableId), specId); });
    }
};

class SitAtTournamentTableCommand : public SitCommand {
public:
    void execute(bool resit)
    {
        sitDown([this, resit] { _service->sitAtTournament(resit); });
    }
};

class SitAtPremiumTournamentTableCommand : public SitCommand {
public:
    void execute(int32_t entryId)
    {
        sitDown([this, entryId] { _service->sitAtPremiumTournament(entryId); });
    }
};

}

}

namespace features {

void installSeatCommands(Kernel& k)
{
    using namespace signals::command;
    k.commands.map<SitAtThemeCommandSignal, command::SitAtThemeCommand>();
    k.commands.map<SitWithFriendCommandSignal, command::SitWithFriendCommand>();
    k.commands.map<SitAtTableCommandSignal, command::SitAtTableCommand>();
    k.commands.map<SitAtTournamentTableCommandSignal, command::SitAtTournamentTableCommand>();
    k.commands.map<SitAtPremiumTournamentTableCommandSignal, command::SitAtPremiumTournamentTableCommand>();
}

}
