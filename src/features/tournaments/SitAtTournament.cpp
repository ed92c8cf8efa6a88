#include "tournaments/SitAtTournament.h"
#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "doors/Slots.h"
#include "slots/PlaySlotsCommand.h"

namespace command {

namespace {

using signals::command::TournamentSeat;

// Opens the tournament's machine like any other, without its splash. Subclasses choose how the player pays.
class BaseTournamentCommand : public PlaySlotsCommand {
public:
    void execute(const TournamentSeat& seat)
    {
        _seat = seat;
        open(seat.specId, true, seat.nextSpecId);
    }

protected:
    TournamentSeat _seat;
};

class SitAtTournamentSlotsCommand : public BaseTournamentCommand {
    void sit() override
    {
        _log->logDebug("Slots tournament - sitAtTournament()");
        _slots->sitAtTournament(_seat.specId, _seat.friendId);
    }
    Inject<model::ConsoleModel> _log;
};

class SitAtPremiumTournamentSlotsCommand : public BaseTournamentCommand {
    void sit() override { _slots->sitAtPremiumTournament(_seat.specId, _seat.entryId, _seat.friendId); }
};

class SitAtTokenTournamentSlotsCommand : public BaseTournamentCommand {
    void sit() override { _slots->sitAtTokenTournament(_seat.specId, _seat.friendId); }
};

}

}

namespace features {

void installTournamentSeats(Kernel& k)
{
    using namespace signals::command;
    k.commands.map<SitAtTournamentSlotsCommandSignal, command::SitAtTournamentSlotsCommand>();
    k.commands.map<SitAtPremiumTournamentSlotsCommandSignal, command::SitAtPremiumTournamentSlotsCommand>();
    k.commands.map<SitAtTokenTournamentSlotsCommandSignal, command::SitAtTokenTournamentSlotsCommand>();
}

}
