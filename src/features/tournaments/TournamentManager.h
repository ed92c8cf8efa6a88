#pragma once
#include "base/Date.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class BaseGameModel;
class IMasterControlProgram;
class ITableModel;
class SlotsBankModel;
class ZAZSlotsPlayerModel;
}
namespace processes {
class ProcessManager;
}

namespace model {

// The clocks of tournaments: until one starts, until one at a slot machine ends, and until players are told of the next one. The
// first two tell "TournamentCountdownSignal" and "SlotsTournamentTimeRemainingSignal" the milliseconds that are left, a second
// more than there are, each time that the whole seconds change, and 0 at their end.
class TournamentManager : public Scoped {
public:
    static constexpr double TOASTER_VISIBLE_INTERVAL = 600; // seconds

    void startTournamentToasterTimer();
    void startTournamentStartingTimer(Date start); // both by the server's clock
    void startSlotsTournamentEndingTimer(Date end);
    bool isStarting() const { return _starting.isPending(); }
    double millisecondsToStart() const; // as it is told
    double millisecondsUntil(Date) const; // without that second; 0 when it has passed

    // The way into a tournament, "SLOTS" or "BLACKJACK"; the game that is played ends first.
    void offerBuyIn(const std::string& game);

private:
    void tickStart();
    void tickEnd();
    void announce();
    bool isAtGame() const;

    Call _announcing, _starting, _ending;
    Date _start, _end;
    int _lastStartSecond = 0, _lastEndSecond = 0;

    Inject<IMasterControlProgram> _mcp;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<SlotsBankModel> _bank;
    Inject<processes::ProcessManager> _time;
    InjectOptional<ITableModel> _table;
    Inject<BaseSignal> _countdown{"TournamentCountdownSignal"}, _timeRemaining{"SlotsTournamentTimeRemainingSignal"},
        _showToaster{"ShowTournamentSoonToasterSignal"}, _leaveTable{"LeaveTableCommandSignal"},
        _buyInBlackjack{"DisplayTournamentBuyInBJCommand"}, _buyInSlots{"DisplayTournamentBuyInSlotsCommand"};
};

}
