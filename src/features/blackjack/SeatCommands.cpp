#include "Kernel.h"
#include "blackjack/TableService.h"
#include "games/MasterControlProgram.h"
#include "wiring/Command.h"

namespace command {

namespace {

using model::MasterControlProgram;

// Base of the commands that seat the player at a blackjack table. If he is at a slot machine, he leaves it first, behind the
// loading view.
class SitCommand : public Command {
protected:
    template <class F> void sitDown(F sit)
    {
        if (!_mcp->isCurrentStateSlots() || _mcp->isCurrentStateLobby() || _player->tableId() == 0)
            return sit();
        stay();
        _stopActions->dispatch();
        _mcp->setState(_mcp->serverLeaveState());
        listenOnce(*_loadingShown, [this, sit] {
            sit();
            finish();
        });
        _showLoading->dispatch();
    }

    Inject<service::TableService> _service;

private:
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _stopActions{"StopProcessingActions"}, _showLoading{"ShowLoadingViewSignal"},
        _loadingShown{"LoadingViewLoadedSignal"};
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

class SitAtTournamentTableCommand : public SitCommand {
public:
    void execute(bool resit)
    {
        sitDown([this, resit] { _service->sitAtTournament(resit); });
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
    k.commands.map<SitAtTournamentTableCommandSignal, command::SitAtTournamentTableCommand>();
}

}
